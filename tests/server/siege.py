#!/usr/bin/env python3
"""Attacks a local game server from outside, with a client that shares no code with the game.

    siege.py build/gameserver mutate|greed|kill|load|attacks [--puzzle] [--seed N] [--seconds S] [--source FOLDER]

    mutate   sends malformed messages, and operations with hostile arguments
    greed    repeats everything that pays, to find rewards without a limit
    kill     kills the server again and again, and checks that no answered operation is lost
    load     measures how many operations the server answers in a second, and how fast
    attacks  lets strangers and guests attack the server, and measures how long its players wait

Messages, operations and keys are read from the source tree beside the program, so new ones are tried, too. Each command
starts its own server in a temporary folder and ends within 70 seconds on an idle machine. The last line shows its
figures. The exit code is 1 if it has printed a FINDING. A server with the sanitizers, or a busy machine, needs more
--seconds; the last line tells how much was tried.
"""
import argparse
import collections
import concurrent.futures
import contextlib
import hashlib
import itertools
import multiprocessing
import os
import random
import re
import resource
import selectors
import socket
import sqlite3
import struct
import subprocess
import sys
import tempfile
import threading
import time
import urllib.request
import zlib
from pathlib import Path

# ---- MessagePack


class Raw(bytes):
    """Packed bytes that are put into a message without being packed again."""


def pack(value):
    if isinstance(value, Raw):
        return bytes(value)
    if value is None or isinstance(value, bool):
        return {None: b"\xc0", False: b"\xc2", True: b"\xc3"}[value]
    if isinstance(value, int):
        if -32 <= value < 128:
            return struct.pack(">b", value)
        return b"\xd3" + struct.pack(">q", value) if value < 2**63 else b"\xcf" + struct.pack(">Q", value)
    if isinstance(value, float):
        return b"\xcb" + struct.pack(">d", value)
    if isinstance(value, str):
        text = value.encode(errors="surrogateescape")
        return b"\xdb" + struct.pack(">I", len(text)) + text
    if isinstance(value, dict):
        return b"\xdf" + struct.pack(">I", len(value)) + b"".join(pack(str(k)) + pack(v) for k, v in value.items())
    return b"\xdd" + struct.pack(">I", len(value)) + b"".join(map(pack, value))


NUMBERS = {0xCA + n: struct.Struct(">" + form) for n, form in enumerate("fdBHIQbhiq")}
SIZED = {0xD9: (str, 1), 0xDA: (str, 2), 0xDB: (str, 4), 0xDC: (list, 2), 0xDD: (list, 4), 0xDE: (dict, 2), 0xDF: (dict, 4)}


def unpack(data):
    place = 0

    def read():
        nonlocal place
        tag = data[place]
        place += 1
        if tag < 0x80 or tag >= 0xE0:
            return tag if tag < 0x80 else tag - 256
        if tag in NUMBERS:
            place += NUMBERS[tag].size
            return NUMBERS[tag].unpack_from(data, place - NUMBERS[tag].size)[0]
        if tag < 0xC0:
            kind, size = (dict, tag & 15) if tag < 0x90 else (list, tag & 15) if tag < 0xA0 else (str, tag & 31)
        elif tag in SIZED:
            kind, width = SIZED[tag]
            size = int.from_bytes(data[place:place + width], "big")
            place += width
        else:
            return {0xC0: None, 0xC2: False, 0xC3: True}[tag]
        if kind is str:
            place += size
            return data[place - size:place].decode(errors="surrogateescape")
        return [read() for _ in range(size)] if kind is list else {read(): read() for _ in range(size)}

    return read()


def frame(body):
    return struct.pack(">I", len(body)) + body


# ---- What the source tree tells

BALANCES = ("Money", "Gold", "Cup", "Stamina", "SkillPoint", "RoleEXP", "unionPoint", "LuckyScore", "PVPCoin", "MarchCoin")
GIVES = re.compile(r"reward|claim|add(Goods|Stamina|Card|Item)|countIdleGold|refill|coin->coin|(%s) *\+?= " % "|".join(BALANCES))


class Operation:
    """An operation, with what the source of its answer tells about its arguments."""

    def __init__(self, system, name, file, text):
        self.system, self.name, self.file = system, name, file
        # The server's code reads some arguments through functions such as `numberWithin(request, 1, …)`.
        self.kinds = {int(n): "integer" for n in re.findall(r"\w\(request, (?:&[\w:]+, )?(\d+)", text)}
        self.kinds |= {int(n): kind for kind, n in re.findall(r"request\.(argument)\((\d+)", text)}
        self.kinds |= {int(n): kind for kind, n in re.findall(r"request\.(integer|text|table)\((\d+)", text)}
        self.fields = sorted(set(re.findall(r'field\([^"\n]*"(\w+)"\)', text)))
        self.words = sorted(set(re.findall(r'== "(\w+)"', text))) + ["赵云"]
        self.numbers = sorted({int(n) for n in re.findall(r"\b\d{1,9}\b", text)})
        self.gives = bool(GIVES.search(text))
        self.own_codes = "request.code =" in text  # a code other than 0 need not be a refusal

    def __str__(self):
        return f"{self.system[4:]}.{self.name}"


class Source:
    def __init__(self, root, puzzle=False):
        self.root, self.puzzle = root, puzzle
        src = root / "src"
        lists = re.findall(r"(?:MESSAGES|OPERATIONS) = \{(.*?)\};", next(src.rglob("codes.cpp")).read_text(), re.S)
        self.messages, operations = (re.findall(r'^\s*"(\w+)"', part, re.M) for part in lists)
        self.codes = {}
        for first, names in ((1, self.messages), (1001, operations)):
            for code, name in enumerate(names, first):
                self.codes.setdefault(name, code)
        self.systems = {name: int(n) for name, n in re.findall(r"(SYS_\w+) = (\d+)", next(src.rglob("codes.h")).read_text())}
        self.salt = re.search(r'"VerifySalt"\), "(.*?)"', next(src.rglob("verify_code.cpp")).read_text())[1]
        self.units = dict(filter(None, map(self.unit_in, src.rglob("*_record.h"))))
        self.operations = {str(one): one for file in sorted((src / "server").rglob("*.cpp")) for one in self.answers_in(file)}
        if puzzle:
            RECIPES.update(PUZZLE_RECIPES)

    def unit_in(self, header):
        """Returns a unit's number, and with it the unit's name and its record's keys in the order of the wire."""
        text = "".join(file.read_text() for file in header.parent.glob(header.stem + ".*"))
        unit = re.search(r"UnitName UNIT\{(SYS_\w+)", text)
        keys = []
        for name, first, last in re.findall(r'registerKeys?\("([\w%]+)", (?:(\d+), (\d+))?', text):
            keys += [name % n for n in range(int(first), int(last) + 1)] if first else [name]
        return unit and (self.systems[unit[1]], (unit[1][4:], keys))

    def answers_in(self, file):
        text = file.read_text()
        functions = dict(re.findall(r"^\w[^\n(=]*?(\w+)\((.*?\{(?:[^\n]*\}$|.*?^\}))", text, re.M | re.S))
        for system, name, function, players in re.findall(
                r'(?:^|\{)\s*(?:answer|everyLogin)\((SYS_\w+), "(\w+)", (?:\[\][^{\n]*\{ )?'  # a name or a lambda
                r'(\w*)\b[^;]*?(?:, (\w+))?\);', text, re.M):
            if players == ("CARD_GAME" if self.puzzle else "PUZZLE_GAME") or (
                    self.puzzle and players not in ("PUZZLE_GAME", "BOTH_GAMES")):
                continue
            reached = [function] if function in functions else []
            for caller in reached:
                reached += [f for f in functions if f not in reached and re.search(rf"\b{f}\(", functions[caller])]
            yield Operation(system, name, file.name, "\n".join(functions[f] for f in reached))

    def ids(self, table):
        """Returns the first id in each line of a table."""
        return [int(n) for n in re.findall(r"^\d+", (self.root / "assets/data" / table).read_text(), re.M)]


# ---- The server and its world


class Server:
    def __init__(self, program, source, folder):
        self.program, self.source, self.folder = program, source, Path(folder)
        self.world, self.log, self.process = self.folder / "world.db", self.folder / "log", None

    def start(self):
        with open(self.log, "wb") as log:
            self.process = subprocess.Popen(
                [self.program, "--port", "0", "--web-port", "0", "--world", self.world, *(["--mode", "puzzle"] if self.source.puzzle else [])],
                stdout=log, stderr=log, env=os.environ | {"XDG_DATA_HOME": str(self.folder)})
        for _ in range(24000):  # a world with thousands of players is checked first
            if found := re.search(rb"listening on [\d.]+:(\d+), version check at \S+:(\d+)", self.log.read_bytes()):
                self.port, self.web_port = int(found[1]), int(found[2])
                return self
            if not self.alive():
                break
            time.sleep(0.005)
        raise ConnectionError("the server doesn't start: " + self.log.read_text(errors="replace")[-200:].strip())

    def alive(self):
        return self.process is not None and self.process.poll() is None

    def kill(self):
        if self.alive():
            self.process.kill()
            self.process.wait()

    def begin_anew(self):
        """Restarts the server with an empty world."""
        self.kill()
        for file in self.folder.glob("world.db*"):
            file.unlink()
        self.start()

    def cpu_seconds(self):
        return sum(int((task / "schedstat").read_text().split()[0])
                   for task in Path(f"/proc/{self.process.pid}/task").iterdir()) / 1e9

    def megabytes(self, which="VmRSS"):
        return int(re.search(which + r":\s*(\d+)", Path(f"/proc/{self.process.pid}/status").read_text())[1]) // 1024

    @contextlib.contextmanager
    def stopped(self):
        """Stops the server, opens the world's database, and starts the server again afterwards."""
        self.kill()
        with contextlib.closing(sqlite3.connect(self.world)) as database, database:
            yield World(database, self.source)
        self.start()


class World:
    def __init__(self, database, source):
        self.database, self.source = database, source

    def give(self, player, unit, record=0, **values):
        """Changes values of a stored record."""
        place = (player, self.source.systems["SYS_" + unit], record)
        row = self.database.execute("SELECT data FROM records WHERE player = ? AND system = ? AND id = ?", place).fetchone()
        data = pack((unpack(row[0]) if row else {}) | values)
        self.database.execute("INSERT OR REPLACE INTO records VALUES (?, ?, ?, ?)", (*place, data))

    def note(self, player, **notes):
        """Stores notes of a player, which only the server knows, each under its name."""
        for name, value in notes.items():
            self.database.execute("INSERT OR REPLACE INTO records VALUES (?, 0, ?, ?)", (player, name, pack(value)))

    def noted(self, player, name):
        """Returns a note of a player. The notes that all players share belong to player 0."""
        return unpack(self.database.execute("SELECT data FROM records WHERE player = ? AND system = 0 AND id = ?",
                                            (player, name)).fetchone()[0])

    def copy(self, player, devices):
        """Copies `player` for each device. The copies are guests with their device's name, each a friend of the next.
        Returns their ids."""
        (last,) = self.database.execute("SELECT MAX(player) FROM accounts").fetchone()
        for new, device in enumerate(devices, last + 1):
            self.database.execute("INSERT INTO accounts (kind, agent, password, player) VALUES (1, ?, '', ?)", (device, new))
            self.database.execute("INSERT INTO records SELECT ?, system, id, data FROM records WHERE player = ?", (new, player))
            self.database.execute("INSERT INTO names VALUES (?, ?)", (new, device))
            self.give(new, "PLAYER", playerName=device, faceImage=1)
        for one in range(last + 1, last + len(devices)):
            for player, friend in ((one, one + 1), (one + 1, one)):
                self.give(player, "SOCIAL", friend, FriendId=friend)
        return range(last + 1, last + 1 + len(devices))

    def add_heroes(self, player, uuids, level):
        kinds = self.source.ids("CardRepository.heroes.dat")
        for uuid in uuids:
            self.give(player, "CARD", uuid, UUID=uuid, DataID=kinds[uuid % len(kinds)], Level=level, Quality=1, HP=100,
                      isWork=1, **{f"Skill{n}Lv": 1 for n in range(1, 7)})

    def enrich(self, player, units):
        """Gives a player wealth and progress, so that most operations are open."""
        self.give(player, "BASIC", **dict.fromkeys(BALANCES, 10**8), RoleLV=60, RookieStep=2000, MaxMap=100120,
                  HistoryMaxMap=100900, ReviveCount=3, Recharge=10**6, CostSum=10**5, Card1Count=9, Card2Count=9,
                  MaxWorkCard=5, StarCount=60, HistoryMarch=1005, ItemUUID=100000100)
        if self.source.puzzle:
            self.give(player, "BASIC", RookieStep=1001, MaxMap=1080, HistoryMaxMap=0, StarCount=240)
            for level in range(1001, 1081):
                self.give(player, "MAP", level, mapId=level, honorPve=3, scorePve=10**5)
        self.give(player, "COIN", coin="900k,0")
        self.give(player, "CARD", 1001, Level=20, TempLevel=300)
        self.add_heroes(player, range(1003, 1015), 40)
        for goods in self.source.ids("GoodsRepository.dat"):
            self.give(player, "PACKAGE", goods, DataId=goods, Count=10**5)
        for uuid, kind in enumerate(self.source.ids("ItemRepository.dat")[:24], 100000001):
            self.give(player, "ITEM", uuid, UUID=uuid, DataID=kind)
        for event in (14001, 14002, 14003):  # the timed events of the gold mine
            self.give(player, "COOLDOWN", event, ID=event, EndTime=-1, Type=6, Flag1=1, Flag2=10**5 * (event == 14003))
        for dungeon in (1001, 1002, 1003):
            self.give(player, "DUNGEON", dungeon, DungeonStatus=2, EnemyKilled=200, BossKilledSum=1, Card1ID=dungeon + 2)
        for task in units["TASK"]:
            self.give(player, "TASK", task, Have=100)
        for task in list(units["HANGUP"])[:6]:
            self.give(player, "HANGUP", task, level=5, worktime=int(time.time()) - 86400)
        for mail in range(1, 13):
            self.give(player, "MAIL", mail, UID=mail, type=mail, money=10, gold=10)
        if not self.source.puzzle:
            self.give(player, "MAP", 1001, honorPve=3, IsGetPve=1)
        self.note(player, lastMail=12)


def rich_players(server, count):
    """Makes `count` guests with wealth and progress. Returns their devices."""
    with Client(server).enter("model") as model, server.stopped() as world:
        world.enrich(model.id, model.units)
    with Client(server).enter("model") as model:
        if not server.source.puzzle:
            model.call("CARD.flagSkill", 1002, 1)  # any change of a hero renews the line-ups' strengths
    with server.stopped() as world:
        world.copy(model.id, devices := [f"rich{n}" for n in range(count)])
    return devices


# ---- The client

Answer = collections.namedtuple("Answer", "code extra changes")  # changes: (unit, record, key) -> (before, after)


class Client(contextlib.AbstractContextManager):
    def __init__(self, server):
        self.source, self.units, self.id = server.source, {}, 0
        self.socket = socket.create_connection(("127.0.0.1", server.port), timeout=8)
        self.socket.setsockopt(socket.IPPROTO_TCP, socket.TCP_NODELAY, 1)
        self.received = b""

    def __exit__(self, *_):
        self.socket.close()

    def message(self, name, *values):
        return frame(pack([0, 0, 0, [self.source.codes[name], *values]]))

    def request(self, operation, arguments):
        stream = [self.source.systems[operation.system], self.source.codes[operation.name], len(arguments), *arguments]
        return self.message("C_P_HandlePlayerInfoEventRequest", self.id, True, stream)

    def next_frame(self):
        while len(self.received) < 4 or len(self.received) < (end := 4 + int.from_bytes(self.received[:4], "big")):
            if not (more := self.socket.recv(1 << 18)):
                raise ConnectionError("closed by the server")
            self.received += more
        body, self.received = self.received[4:end], self.received[end:]
        return body

    def until(self, name):
        """Returns all packets up to the first one of this name, each as its code and its values."""
        packets = []
        while not any(code == self.source.codes[name] for code, _ in packets):
            values = unpack(self.next_frame())[1]
            packets += [(one[0], one[1:]) for one in (values if isinstance(values[0], list) else [values])]
        return packets

    def ask(self, name, answer, *values):
        self.socket.sendall(self.message(name, *values))
        return self.until(answer)[-1][1]

    def proof(self, device):
        return struct.unpack("i", struct.pack("I", zlib.crc32((device + self.source.salt).encode())))[0]

    def login(self, device, kind=1, agent="", password="", bind=0):
        return self.message("C_A_HandleClientLoginRequest",
                            kind, 0, 0, 0, device, self.proof(device), agent, password, bind, 2, "", 1, 0)

    def account(self, *device, **account):
        self.socket.sendall(self.login(*device, **account))
        return self.until("A_C_ClientLoginResp")[-1][1]

    def enter(self, device, data=True, **account):
        """Goes through all steps of the login."""
        code, self.uid, _, self.id = self.account(device, **account)[:4]
        code = code or self.ask("C_G_HandleClientLoginGate", "G_C_LoginGateResp", self.uid, self.id)[0]
        code = code or self.ask("C_W_HandleClientLoginPlayer", "W_C_PlayerLoginResp", self.uid, self.id, 0, "", "", "", 0)[0]
        if code:
            raise ConnectionError(f"login refused with {code}")
        if data:
            self.exchange(self.message("C_P_RequestPlayerData", self.id))
            if not self.units:
                raise ConnectionError("the login brings no data")
        return self

    def exchange(self, frames):
        """Sends requests and returns their answers. Some requests get none, so another one follows that always gets its
        answer."""
        self.socket.sendall(frames + self.message("C_P_HandleClientGetSelfWeChatInfo", self.id))
        told = []
        for code, entries in self.until("P_C_GetSelfWeChatInfoResp"):
            if code == self.source.codes["P_C_HandlePlayerInfoEventResp"]:
                changes = {}
                for entry in entries:
                    self.apply(entry, changes)
                told.append((entries[-1], changes))
        return told

    def call(self, operation, *arguments):
        """Runs an operation, which may be given by a name such as "BASIC.checkNet". The code is None if no answer has
        come."""
        operation = self.source.operations[str(operation)]
        own = [self.source.systems[operation.system], self.source.codes[operation.name]]
        for last, changes in self.exchange(self.request(operation, arguments)):
            if last[:2] == own:
                return Answer(last[2], last[3], changes)
        return Answer(None, {}, {})

    def apply(self, entry, changes):
        """Applies an entry of an answer to this client's records, and adds the changes to `changes`."""
        unit, keys = self.source.units[entry[0]]
        records, (form, *rest) = self.units.setdefault(unit, {}), entry[4:]

        def put(record, values):
            old = records.get(record, {})
            records[record] = old | values
            changes.update({(unit, record, k): (old.get(k, 0), v) for k, v in values.items() if old.get(k) != v})

        def half(values):
            return {keys[code - 1]: value for code, value in zip(values[1::2], values[2::2])}

        if isinstance(form, bool):
            put(0, half(rest) if form else dict(zip(keys, rest, strict=True)))
        elif form == 0 and rest[0]:
            rows = (dict(zip(keys, rest[at:at + len(keys)], strict=True)) for at in range(1, len(rest), len(keys)))
            self.units[unit] = {row["UUID" if "UUID" in row else keys[0]]: row for row in rows}
        elif form in (1, 2):
            put(rest[0], half(rest[1:]) if form == 2 else dict(zip(keys, rest[1:], strict=True)))
        elif form == 3:
            changes.update({(unit, rest[0], k): (v, 0) for k, v in records.pop(rest[0], {}).items()})

    def untold(self):
        """Fetches all records again. Returns those that the server has changed without telling the client."""
        known, self.units = self.units, {}
        self.exchange(self.message("C_P_ResetPlayerData", self.id))
        return differences(known, self.units)

    @property
    def basic(self):
        return self.units["BASIC"][0]


def differences(one, other):
    return [(unit, record) for unit in one | other for record in one.get(unit, {}) | other.get(unit, {})
            if one.get(unit, {}).get(record) != other.get(unit, {}).get(record)]


def idle_gold(text):
    """ "12a,345" is 12345."""
    return sum(int(digits) * 1000 ** (ord(letter) - 96 if letter else 0) for digits, letter in re.findall(r"(\d+)([a-z]?)", text))


def gains(answer):
    """Returns by how much an answer has changed each balance."""
    sums = collections.Counter()
    for (unit, record, key), (before, after) in answer.changes.items():
        if unit == "BASIC" and key in BALANCES:
            sums[key] += after - before
        elif (unit, key) == ("PACKAGE", "Count"):
            sums[f"goods {record}"] += after - before
        elif (unit, key) == ("COIN", "coin"):
            sums["idle gold"] += idle_gold(after) - idle_gold(before)
        elif unit in ("CARD", "ITEM") and key == "UUID":
            sums[unit.lower()] += bool(after) - bool(before)
    return sums


# ---- Arguments for the operations that are sent to the server

def checked(player):
    """Returns the two check values of the line-up, which a fight's result must bring."""
    army = player.units["ARMY"][1001]
    return [0, [army["fightStrenth"] * 3 + 7, [army[f"Card{n}ID"] for n in range(1, 7) if army[f"Card{n}ID"]]]]


def next_floor(player):
    return player.units["COOLDOWN"][10201]["Flag1"] + 1


# Valid arguments for operations that random ones would hardly pass.
RECIPES = {
    "MAP.upload": lambda p, r: [{"wayPoint": p.basic["MaxMap"] + (step := r.choice((1, -1, 0))), "finish": step > 0}],
    "MAP.KillBossDrop": lambda p, r: [p.basic["MaxMap"]],
    "MAP.readyGo": lambda p, r: [100101],
    "MAP.clean": lambda p, r: [100101, 1],
    "MAP.getBoxReward": lambda p, r: [100101],
    "CITYMAP.upload": lambda p, r: [{"wayPoint": p.basic["MaxMap2"], "finish": True}],
    "BASIC.towerReadyGo": lambda p, r: [next_floor(p)],
    "BASIC.towerUpload": lambda p, r: [next_floor(p), True, 0, *checked(p)],
    "BASIC.arenaReadyGo": lambda p, r: [p.call("BASIC.getArenaOpponent").extra.get("1", 0)],
    "BASIC.arenaUpload": lambda p, r: [{"finish": True, "rankInfo": RECIPES["BASIC.arenaReadyGo"](p, r)}],
    "BASIC.buyStamina": lambda p, r: [60, r.choice((25, 50, 80))],
    "INSTANCE.FBreadyGo": lambda p, r: [100001],
    "INSTANCE.FBUpload": lambda p, r: [100001, {"finish": True, "score": 5}, *checked(p)],
    "INSTANCE.WorldBossUpload": lambda p, r: [{"damage": 3 * 10**6 + 7}, *checked(p)],
    "MARCH.upload": lambda p, r: [r.randint(1001, 1003), True, {}, 0, 0, *checked(p)],
    "DUNGEON.upload": lambda p, r: [1001, True, 0, *checked(p)],
    "DUNGEON.dungeonFight": lambda p, r: [r.randint(0, 2), 1001, 1, r.randint(0, 1), r.choice((2, 2000)), 10**6],
    "ITEMGROUP.lvUp": lambda p, r: [1001, 1, {r.choice([0, *p.units["PACKAGE"]]): 1}],
    "ITEMGROUP.equipe": lambda p, r: [1001, r.randint(1, 4), r.choice([0, *p.units["ITEM"]])],
    "ARMY.setCard": lambda p, r: [r.choice(("add", "delete")), r.randint(1002, 1007), r.choice(list(p.units["CARD"]))],
    "CARD.upLevel": lambda p, r: [1001, 1],
    "CARD.recruit": lambda p, r: [r.choice(p.source.ids("CardRepository.heroes.dat"))],
    "CARD.updateCardExp": lambda p, r: [1003, {500001: 1}],
    "MESSAGESMGR.sendMsgToWorld": lambda p, r: [{"msgContent": "你好"}],
    "MESSAGESMGR.sendMsgToPlayer": lambda p, r: [{"msgContent": "你好", "relevantId": r.choice(list(p.units["SOCIAL"]) or [0])}],
    "SOCIAL.makeFriend": lambda p, r: [p.id + r.choice((-2, -1, 1, 2)), 1, 1],
    "SOCIAL.delFriend": lambda p, r: [r.choice(list(p.units["SOCIAL"]) or [0])],
    "SOCIAL.sendPower": lambda p, r: [r.choice(list(p.units["SOCIAL"]) or [0])],
    "MAIL.getOneMail": lambda p, r: [r.choice(list(p.units["MAIL"]) or [0]), r.random() < 0.5, 0],
    "BASIC.createUnion": lambda p, r: [f"union{p.id}", 1],
    "BASIC.joinUnion": lambda p, r: [r.randint(1001, 1030)],  # the simulated players' unions, which hand out red packets
    "PLAYER.SetPlayerName": lambda p, r: [f"name{r.randint(1, 99)}"],
}

PUZZLE_RECIPES = {
    "MAP.readyGo": lambda p, r: [True, r.randint(1070, 1080), 1, r.choice(([], [1], [2, 3]))],
    "MAP.upload": lambda p, r: [{"wayPoint": r.randint(1070, 1080), "PVEScore": r.choice((0, 10**4, 10**6)), "collected": 9}],
}

NESTED = Raw(b"\x91" * 58 + b"\x01")
HOSTILE = [-1, 0, -2, -1000, -2**31, -2**63, 2**31 - 1, 2**31, 2**32 + 1, 2**32 + 1001, 2**53, 2**62, 2**63 - 1, 2**64 - 1,
           10**6, 999, 0.5, -0.5, 1.0, 1e18, 1e308, "", "1", "%s%n", "'; DROP TABLE records;--", "\0", "\udcff\udcfe",
           "长" * 3000, True, False, [], {}, [[]], [-1] * 300, [1001] * 300, {"1": -1}, {"-1": 2**63 - 1}, NESTED]
NO_VALUES = [float("nan"), float("inf"), None, Raw(b"\xc4\x01a")]  # values for which the server closes the connection


class Guesser:
    """Finds arguments that pass an operation's checks, and then damages them."""

    def __init__(self, chance):
        self.chance, self.taken, self.seen = chance, collections.defaultdict(list), [0]

    def number(self, player, operation, place=2):
        def records(unit):
            return list(player.units.get(unit, ())) or [0]

        small = [0, 1, 1, 1, 2, 2, 3, 4, 10]
        pools = [small] * (2 if place == 1 else 6) + [records(operation.system[4:])] * (4 if place == 1 else 1)
        pools += [records(self.chance.choice(("CARD", "PACKAGE", "ITEM", "COOLDOWN"))), range(1, 40), self.seen,
                  operation.numbers or small]
        return self.chance.choice(self.chance.choice(pools))

    def value(self, player, operation, kind, place=2):
        if kind == "text":
            return self.chance.choice(operation.words)
        if kind == "argument":
            kind = self.chance.choice(("flag", "flag", "integer", "table"))
        if kind != "table":
            return self.chance.random() < 0.7 if kind == "flag" else self.number(player, operation, place)
        if operation.fields and self.chance.random() < 0.7:
            return {name: self.value(player, operation, self.chance.choice(("flag", "integer", "integer", "text")))
                    for name in operation.fields}
        numbers = [self.number(player, operation, 1) for _ in range(self.chance.randint(1, 3))]
        return self.chance.choice((numbers, numbers, numbers * 2, dict.fromkeys(numbers, 1), [numbers]))

    def likely(self, player, operation):
        if str(operation) in RECIPES and self.chance.random() < 0.6:
            return RECIPES[str(operation)](player, self.chance)
        if self.taken[operation] and self.chance.random() < 0.3:
            return self.chance.choice(self.taken[operation])
        return [self.value(player, operation, operation.kinds.get(n, "integer"), n)
                for n in range(1, max(operation.kinds, default=0) + 1)]

    def spoiled(self, value):
        """Returns the value with one part, at any depth, replaced, left out or repeated."""
        if not isinstance(value, (list, dict)) or not value:
            if self.chance.random() < 0.003:
                return self.chance.choice(NO_VALUES)
            if type(value) is int and abs(value) < 2**62 and self.chance.random() < 0.3:
                return self.chance.choice((-value, value + 1, value - 1, value + 2**32, value + 0.5, str(value)))
            return self.chance.choice(HOSTILE)
        value = value.copy()
        place = self.chance.choice(list(value) if isinstance(value, dict) else range(len(value)))
        how = self.chance.random()
        if how < 0.08:
            del value[place]
        elif how < 0.16 and isinstance(value, list):
            value.insert(place, value[place])
        else:
            value[place] = self.spoiled(value[place])
        return value

    def learn(self, operation, arguments, answer):
        if answer.code == 0 or answer.changes:
            self.taken[operation] = self.taken[operation][-20:] + [arguments]
            ids = re.findall(r"Id': (\d{4,})", repr(answer.extra)[:2000])
            self.seen = self.seen[-30:] + [int(n) for n in ids[:3]]


# ---- Commands


class Run:
    """The server, random numbers, time and findings of one command."""

    def __init__(self, server, seed, seconds):
        self.server, self.source, self.chance = server, server.source, random.Random(seed)
        self.began, self.seconds, self.findings = time.monotonic(), seconds, set()

    def before(self, part=1.0):
        """True until this part of the time is used up."""
        return time.monotonic() < self.began + self.seconds * part

    def find(self, what, detail=""):
        if what not in self.findings:
            self.findings.add(what)
            print(f"FINDING {what}: {detail}"[:400].encode(errors="backslashreplace").decode(), flush=True)

    def revive(self, what, detail):
        """Call this after a lost connection. Reports a server that has died or is silent, and starts it again."""
        try:
            with Client(self.server) as probe:
                probe.enter("model", data=False)
        except OSError:
            time.sleep(0.1)
            state = "silent" if self.server.alive() else f"dead ({self.server.process.returncode})"
            self.find(f"{what} leaves the server {state}", detail)
            self.server.kill()
            self.server.start()


def malformed(run, player, guesser):
    """Returns bytes that are no valid message, or a message that is no valid request."""
    chance = run.chance
    operation = chance.choice(list(run.source.operations.values()))
    body = bytearray(player.request(operation, guesser.likely(player, operation))[4:])
    how = chance.randrange(8)
    if how == 0:
        return chance.randbytes(chance.randint(1, 64))
    if how == 1:
        return struct.pack(">I", chance.choice((0, 1, len(body) - 1, len(body) + 1, 2**24 + 1, 2**32 - 1))) + body
    if how == 2:
        return frame(chance.choice((b"\x91" * 10**5, b"\x81\xa1a" * 10**4, b"\xdd\xff\xff\xff\xff", b"\xdb\xff\xff\xff\xff",
                                    b"\xdf\xff\xff\xff\xff", b"\x82\xa1a\1\xa1a\2", body[:chance.randrange(len(body))])))
    if how == 3:
        for _ in range(chance.randint(1, 4)):
            body[chance.randrange(len(body))] = chance.randrange(256)
        return frame(bytes(body))
    if how == 4:
        return frame(pack(guesser.spoiled(unpack(bytes(body)))))
    values = [chance.choice(HOSTILE + [1, 2, 3, player.id] * 8) for _ in range(chance.randint(0, 14))]
    return player.message(chance.choice(run.source.messages), *[player.id] * chance.randint(0, 1), *values)


def judge(run, operation, arguments, answer):
    if answer.code and answer.changes and not operation.own_codes:
        run.find(f"{operation} is refused, but changes records", f"{arguments} {answer.changes}")
    for (unit, _, key), (_, after) in answer.changes.items():
        if (key in BALANCES or key == "Count") and after < 0:
            run.find(f"{operation} makes {unit}.{key} negative", f"{arguments} {after}")
    if risen := +gains(answer):
        if not operation.gives:
            run.find(f"{operation} only spends, yet pays", f"{arguments} {dict(risen)}")
        if any(amount > 10**12 for name, amount in risen.items() if name != "idle gold"):
            run.find(f"{operation} pays far too much", f"{arguments} {dict(risen)}")


def mutate(run):
    """Malformed frames, and operations with hostile arguments."""
    server, guesser, count = run.server, Guesser(run.chance), collections.Counter()
    devices = rich_players(server, 8)
    with Client(server).enter(devices.pop()) as model:
        model.call("BASIC.checkNet")
    model.call = lambda *_: Answer(None, {}, {})  # only the records of this client are needed
    while run.before(0.25):
        data = malformed(run, model, guesser)
        try:
            with Client(server) as client:
                if count["frames"] % 2:
                    client.enter("rich7", data=False)
                client.socket.sendall(data)
                client.socket.shutdown(socket.SHUT_WR)
                while client.socket.recv(1 << 18):
                    pass
        except OSError:
            run.revive("a frame", data[:100].hex())
        count["frames"] += 1

    operations = list(run.source.operations.values())
    while run.before():
        device = run.chance.choice(devices + ["poor"] * 2)
        operation = arguments = None
        try:
            with Client(server).enter(device) as player:
                for _ in range(400):
                    operation = run.chance.choice(operations)
                    arguments = guesser.likely(player, operation)
                    for _ in range(run.chance.choice((0, 0, 1, 1, 1, 2))):
                        arguments = guesser.spoiled(arguments or [0])
                    busy = server.cpu_seconds()
                    answer = player.call(operation, *arguments)
                    if (busy := server.cpu_seconds() - busy) > 0.3:
                        run.find(f"{operation} blocks the server", f"{arguments} {busy:.1f} s")
                    judge(run, operation, arguments, answer)
                    guesser.learn(operation, arguments, answer)
                    count["refused" if answer.code else "taken"] += 1
                if untold := player.untold():
                    run.find(f"records of {untold[0][0]} change without being sent to the client", untold)
        except OSError as error:
            if operation is None:
                run.find("a player can't log in any more", f"{device}: {error}")
            run.revive(operation, arguments)
    errors = set(re.findall(r"server: (\w+: .{0,60})", server.log.read_text(errors="replace")))
    print("errors that the server caught:", sorted(errors))
    print("never taken:", *(one for one in operations if not guesser.taken[one]))
    return (f"{count['frames']} frames, {count['taken'] + count['refused']} operations ({count['refused']} refused), "
            f"{sum(map(bool, guesser.taken.values()))} of {len(operations)} kinds taken, {server.megabytes()} MB")


REPEATS = 40


def keeps_paying(turn):
    """Repeats `turn`, which returns a list of answers. Returns the sum of the gains if it pays until the end, else
    None."""
    total, dry = collections.Counter(), 0
    for _ in range(REPEATS):
        gained = collections.Counter()
        for answer in turn():
            gained.update(gains(answer))
        total.update(gained)
        dry = 0 if +gained else dry + 1
        if dry == 2:
            return None
    return {name: amount for name, amount in total.items() if amount}


def counted_tasks(answer):
    return [task for (unit, task, key), (before, after) in answer.changes.items()
            if (unit, key) == ("TASK", "Have") and after > before]


def greed(run):
    """Repeats every operation that pays: alone, and in turns with each free operation of the same source file, which
    may allow it again."""
    guesser, files = Guesser(run.chance), collections.defaultdict(list)
    for operation in run.source.operations.values():
        files[operation.file].append(operation)
    payers, trades, tried, done = set(), {}, 0, 0

    def verdict(what, total):
        if total and min(total.values()) > 0:
            run.find(f"{what} pays without a limit", f"{REPEATS} turns: {total}")
        elif total:
            trades.setdefault(what.split("[")[0], total)

    def again(player, operation, arguments):
        if operation.name == "KillBossDrop":  # its argument is the current stage, which the turn may have changed
            arguments = [player.basic["MaxMap"]]
        return player.call(operation, *arguments)

    def step_back(player, operation, arguments):
        if str(operation) == "MAP.upload":
            arguments = [{"wayPoint": max(player.basic["MaxMap"] - 1, 100001), "finish": False}]
        return player.call(operation, *arguments)

    for device, operations in zip(rich_players(run.server, len(files)), files.values()):
        done += len(operations)
        spent, known, end = {}, collections.Counter(), done / len(run.source.operations)
        with Client(run.server).enter(device) as player:
            for step in range(400 * len(operations)):
                if step >= 20 * len(operations) and not run.before(end) or not run.before(1.1):
                    break
                operation = run.chance.choice(operations)
                arguments = guesser.likely(player, operation)
                answer = player.call(operation, *arguments)
                guesser.learn(operation, arguments, answer)
                tried += 1
                gained = gains(answer)
                known[operation, bool(+gained)] += answer.code == 0
                if answer.code != 0 or known[operation, bool(+gained)] > 6:
                    continue
                if +gained:
                    payers.add(operation)
                    total = keeps_paying(lambda: [again(player, operation, arguments)])
                    verdict(f"{operation}{arguments}", total)
                    if not total:
                        spent[operation] = arguments
                if -gained:
                    continue
                if all(counted_tasks(last := player.call(operation, *arguments)) and not -gains(last) for _ in range(REPEATS)):
                    run.find(f"{operation} counts for tasks each time that it is replayed", f"{arguments} {counted_tasks(last)}")
                for payer, paid_for in spent.items():
                    if payer != operation:
                        verdict(f"{payer} in turns with {operation}", keeps_paying(
                            lambda: [step_back(player, operation, arguments), again(player, payer, paid_for)]))
    print("trades without a limit:", *trades)
    print("may pay, but never did:", *(one for one in run.source.operations.values() if one.gives and one not in payers))
    return f"{tried} tries, {len(payers)} operations paid, {len(trades)} of them trade without a limit"


def kill(run):
    """Kills the server while it is busy. Answered operations must be kept. Others must be stored completely or not at
    all."""
    server, devices, kills, answered, guests = run.server, rich_players(run.server, 3), 0, 0, {}
    calls = (("BASIC.AddMaxBagCount",), ("PACKAGE.use", 500001, 1), ("PACKAGE.lucky", 1, 1), ("CARD.upTempLevel", 1003, 1))
    before, waiting, new_guests = [], None, {}
    if run.source.puzzle:
        calls = (("BASIC.StoreBuy", 2, 1), ("BASIC.buyReliveTimes",))
        with Client(server).enter("model") as model:
            pack = gains(model.call(*calls[0]))

    def sums(player):
        """Returns sums that don't change as long as an operation's price and its gain are stored together."""
        if run.source.puzzle:
            return player.basic["Money"] * -pack["Gold"] + player.basic["Gold"] * pack["Money"]
        return player.basic["Cup"] + 6 * player.units["PACKAGE"][500001]["Count"], \
               player.basic["Gold"] + 100 * player.basic["MaxBagCount"] // 6

    while True:
        players = [Client(server).enter(device, data=False) for device in devices]
        for player in players:
            player.untold()
        for old, new in zip(before, players):
            lost = differences(old.units, new.units)
            if lost and old is not waiting:
                run.find("answered operations are lost", lost)
            if new.basic["MaxBagCount"] < old.basic["MaxBagCount"] or new.basic["LuckyScore"] < old.basic["LuckyScore"]:
                run.find("answered operations are lost", "of the player who waited for an answer")
            if lost and old.sums and sums(new) != old.sums:
                run.find("half an operation is kept", f"{old.sums} -> {sums(new)}")
        for device, player in new_guests.items():
            with Client(server) as client:
                if client.enter(device).id != player:
                    run.find("a new account has lost its player", device)
        guests |= new_guests
        if not run.before():
            break
        killer, new_guests = threading.Timer(run.chance.uniform(0, 0.25), server.process.kill), {}
        killer.start()
        with contextlib.suppress(OSError):
            while run.before(1.1):
                if run.chance.random() < 0.01:
                    with Client(server) as guest:
                        waiting, device = None, f"guest{len(guests) + len(new_guests)}"
                        new_guests[device] = guest.account(device)[3]
                waiting, call = run.chance.choice(players), run.chance.choice(calls)
                # The gain of a chest is random, and that of a relive is only known to the client.
                waiting.sums = call[0] not in ("PACKAGE.lucky", "BASIC.buyReliveTimes") and sums(waiting)
                answered += waiting.call(*call).code == 0
        killer.join()
        server.process.wait()
        kills, before = kills + 1, players
        for player in players:
            player.socket.close()
            player.sums = player.sums if player is waiting else None
        server.start()
    with server.stopped() as world:
        if (state := world.database.execute("PRAGMA integrity_check").fetchone()[0]) != "ok":
            run.find("the world is damaged", state)
    return f"{kills} kills, {answered} answered operations, {len(guests)} new accounts"


def measure(run, label, players, call):
    """Lets all players repeat an operation. Returns how many are answered in a second, and the server's processor time
    for each in microseconds."""
    operation, times = run.source.operations[call[0]], []
    with selectors.DefaultSelector() as waiting:
        cpu, began = run.server.cpu_seconds(), time.monotonic()
        for player in players:
            waiting.register(player.socket, selectors.EVENT_READ, [player, player.request(operation, call[1:]), time.monotonic()])
            player.socket.sendall(player.request(operation, call[1:]))
        while waiting.get_map():
            if not (ready := waiting.select(8)):
                raise ConnectionError("no answer within 8 seconds")
            for key, _ in ready:
                player, request, sent = key.data
                player.next_frame()
                times.append((now := time.monotonic()) - sent)
                key.data[2] = now
                if now - began < run.seconds / 25:
                    player.socket.sendall(request)
                else:
                    waiting.unregister(player.socket)
    rate, cost = len(times) / (time.monotonic() - began), (run.server.cpu_seconds() - cpu) / len(times) * 1e6
    times.sort()
    print(f"{label:42}{rate:7.0f} a second, median {times[len(times) // 2] * 1e3:7.2f} ms, "
          f"99% {times[len(times) * 99 // 100] * 1e3:7.2f} ms, {cost:6.0f} us each, {run.server.megabytes()} MB", flush=True)
    return rate, cost


def load(run):
    """Measures how many operations the server answers in a second, how fast, and whether a growing world makes them
    slower."""
    server, buy, raise_hero = run.server, ("BASIC.AddMaxBagCount",), ("CARD.flagSkill", 1002, 1)
    if run.source.puzzle:
        buy = raise_hero = ("BASIC.buyReliveTimes",)
    devices = rich_players(server, 500)

    def enter(device):
        return Client(server).enter(device, data=False)

    def compare(what, small, large):
        if large[1] > 5 * small[1]:
            run.find(f"an operation's cost grows with {what}", f"{small[1]:.0f} -> {large[1]:.0f} us")

    with Client(server) as first, Client(server) as second:
        heroic, veteran = first.account(devices[1])[3], second.account(devices[2])[3]
    with server.stopped() as world:
        world.add_heroes(heroic, range(2000, 3000), 1)
        kills = [{"time": 1800000000, "fight": 100000}] * 100
        world.note(veteran, bossKills={boss: kills for boss in range(1, 31)})
    players = [enter(devices[0])]
    one = measure(run, "1 player (500 stored)", players, buy)
    few = measure(run, "a hero's operation, 13 heroes", players, raise_hero)
    compare("the number of heroes", few, measure(run, "a hero's operation, 1013 heroes", [enter(devices[1])], raise_hero))
    compare("the server's notes", one, measure(run, "1 player, 100 runs past 30 guard bosses", [enter(devices[2])], buy))

    server.kill()
    server.start()
    players = [enter(device) for device in devices[3:53]]
    fifty = measure(run, "50 players", players, buy)
    players += [enter(device) for device in devices[53:] + ["model", "guest1", "guest2"] if run.before(0.9)]
    many = measure(run, f"{len(players)} players", players, buy)
    for player in players[1:]:
        player.socket.close()
    compare("the players who have been online", one, measure(run, "1 player, after the others have left", players[:1], buy))
    return f"{one[0]:.0f}, {fifty[0]:.0f} and {many[0]:.0f} operations a second with 1, 50 and {len(players)} players"


# Attacks by strangers and guests. Each function runs until its process is killed, and gets its share of the guests.

def heavy_messages(server, _):
    """Sends messages of sixteen megabytes of empty lists, and opens connections that stay silent."""
    silent = []
    while True:
        silent = silent[-500:] + [socket.create_connection(("127.0.0.1", server.port)) for _ in range(20)]
        with contextlib.suppress(OSError), Client(server) as client:
            client.socket.sendall(frame(b"\xdd" + struct.pack(">I", 2**24 - 5) + b"\x90" * (2**24 - 5)))


def gone_at_once(server, _):
    """Opens hundreds of connections and closes their sending side at once."""
    while True:
        with contextlib.suppress(OSError), contextlib.ExitStack() as crowd:
            for _ in range(260):
                crowd.enter_context(socket.create_connection(("127.0.0.1", server.port), 2)).shutdown(socket.SHUT_WR)


def endless_connections(server, _):
    """Opens connections to the game server and to its web service, and sends nothing."""
    waiting = collections.deque()
    while True:
        for port in (server.port, server.web_port):
            with contextlib.suppress(OSError):
                waiting.append(socket.create_connection(("127.0.0.1", port), 2))
        while len(waiting) > 400:
            waiting.popleft().close()


def silent_logins(server, guests):
    """Opens 3,000 connections that all use one guest's login at the gate and then stay silent. The guest keeps founding
    unions."""
    operations, silent = server.source.operations, collections.deque(maxlen=3000)
    while True:  # the many connections may push out the guest, too
        with contextlib.suppress(OSError), Client(server).enter(guests[0], data=False) as player:
            own = player.message("C_G_HandleClientLoginGate", player.uid, player.id)
            union = b"".join(player.request(operations[name], arguments) for name, arguments in (
                ("BASIC.createUnion", [f"union{player.id}", 1]), ("BASIC.deleteUnion", [])) if name in operations)
            while True:
                silent.append(socket.create_connection(("127.0.0.1", server.port), 2))
                silent[-1].sendall(own)
                if len(silent) % 500 == 0:
                    player.socket.sendall(union)
                    time.sleep(0.05)


def unreadable_messages(server, _):
    """Sends messages that can't be read. Each causes a line in the log."""
    while True:
        with contextlib.suppress(OSError), Client(server) as client:
            client.socket.sendall(client.message("C_G_HandleClientLoginGate", "x") * 50 + frame(b"\xc0"))
            while client.socket.recv(1 << 18):
                pass


def wrong_passwords(server, _):
    """Lets ten clients guess a password. They come back when the server has closed their connections."""
    with contextlib.suppress(OSError), contextlib.ExitStack() as clients:
        guessers = [clients.enter_context(Client(server)) for _ in range(10)]
        while True:
            for place, guesser in enumerate(guessers):
                try:
                    guesser.socket.sendall(guesser.login("thief", kind=3, agent=OWNER, password="guess"))
                    guesser.next_frame()
                except OSError:
                    guessers[place] = clients.enter_context(Client(server))


def endless_logins(server, _):
    """Lets guests log in again and again, on many connections, without ever reading an answer."""
    with contextlib.ExitStack() as clients:
        crowd = [clients.enter_context(Client(server)) for _ in range(90)]
        for client in crowd:
            client.socket.setblocking(False)
        logins = crowd[0].login("curious1") * 64
        while True:
            for place, client in enumerate(crowd):
                try:
                    client.socket.send(logins)
                except BlockingIOError:
                    pass
                except OSError:
                    crowd[place] = clients.enter_context(Client(server))
                    crowd[place].socket.setblocking(False)


def asking(name, *questions):
    """Returns an attack in which guests repeat these questions without a pause. Each is an operation with its
    arguments, or a function that makes a message for a client."""
    def attack(server, guests):
        with selectors.DefaultSelector() as ready:
            def enter(device):
                client = Client(server).enter(device, data=False)
                client.device, client.unsent = device, b""
                client.question = b"".join(one(client) if callable(one) else client.request(server.source.operations[one[0]], one[1:])
                                           for one in questions)
                client.socket.setblocking(False)
                ready.register(client.socket, selectors.EVENT_READ | selectors.EVENT_WRITE, client)

            for device in guests:
                enter(device)
            while True:
                for key, events in ready.select():
                    client = key.data
                    try:
                        if events & selectors.EVENT_READ and not client.socket.recv(1 << 20):
                            raise ConnectionError
                        if events & selectors.EVENT_WRITE:
                            client.unsent = client.unsent or client.question
                            client.unsent = client.unsent[client.socket.send(client.unsent):]
                    except BlockingIOError:
                        pass
                    except OSError:
                        ready.unregister(client.socket)
                        client.socket.close()
                        enter(client.device)
    attack.__name__ = name
    return attack


def applications(server, guests):
    """Makes the server wait with many answers. A guest asks all simulated players for friendship, and applies again and
    again to a union whose leader clears the list each time."""
    operations, (leader, applicant) = server.source.operations, guests[-2:]
    with Client(server).enter(applicant) as player:
        player.exchange(b"".join(player.request(operations["SOCIAL.makeFriend"], [lord, 1, 1]) for lord in LORDS))
    if server.source.puzzle:
        return time.sleep(60)
    with Client(server).enter(leader) as player:
        player.call("BASIC.createUnion", f"union{player.id}", 1)
        apply, clear = ("BASIC.joinUnion", player.basic["unionID"]), ("BASIC.deleteUnionReqs",)
    asking("", lambda one: one.request(operations[(call := clear if one.device == leader else apply)[0]], call[1:]) * 20)(
        server, [leader, applicant])


def returning(server, guests):
    """Logs in the guest of `applications` again and again, for whom all the delayed answers are now due."""
    while True:
        with contextlib.suppress(OSError), Client(server).enter(guests[-1], data=False):
            pass


def five_hundred_profiles(client):
    first = client.id - client.id % 500
    return client.message("C_P_HandleClientGetFriendWeChatInfo", client.id, 500, *range(first, first + 500))


def own_data(client):
    return client.message("C_P_RequestPlayerData", client.id)


OWNER = "-".join(re.fullmatch("(.{8})(.{4})(.{4})(.{4})(.{12})", hashlib.md5(b"owner").hexdigest()).groups())
LORDS = range(80000000, 80000500)
ATTACKS = [heavy_messages, gone_at_once, endless_connections, silent_logins, unreadable_messages, wrong_passwords,
           endless_logins, asking("profiles", five_hundred_profiles), asking("own data", own_data)]
CARD_ATTACKS = [asking("rankings", ("BASIC.rankInfo", 0, 1, 50), ("BASIC.rankInfo", 6, 1, 50), ("BASIC.rankInfo", 100001, 1, 50)),
                asking("sieges", ("BASIC.joinCountryWar",), *(("BASIC.prepareToAttack", city) for city in range(1, 22))),
                asking("chat", ("MESSAGESMGR.sendMsgToWorld", {"msgContent": "你好"}))]
PUZZLE_ATTACKS = [asking("rankings", ("SOCIAL.getGlobleMapRank", 1001), ("SOCIAL.getGlobleTopMapPlayer",))]


def come_in(server):
    """Returns how many seconds a friend needs to log in with a password, from the version check to the player's
    data."""
    began = time.monotonic()
    while time.monotonic() < began + 30:
        with contextlib.suppress(OSError):
            url = f"http://127.0.0.1:{server.web_port}/p/newcorvanth/versioncheck"
            with urllib.request.urlopen(url, timeout=5) as page, Client(server) as client:
                page.read()
                client.socket.settimeout(15)
                client.enter("owner", kind=3, agent=OWNER, password="secret")
                break
    return time.monotonic() - began


def answer_times(players, seconds):
    """Lets every player send an operation four times a second. Returns how long each answer has taken, in
    milliseconds."""
    source, times = players[0].source, []
    own = [("BASIC.buyReliveTimes",), ("SOCIAL.getGlobleMapRank", 1001)] if source.puzzle else [
        ("CARD.flagSkill", 1002, 1), ("BASIC.rankInfo", 1, 1, 10), ("PACKAGE.lucky", 1, 1)]
    calls = [(source.operations[name], arguments) for name, *arguments in (
        *own, ("SOCIAL.getList",), ("BASIC.checkNet",), ("SOCIAL.recommandFriend",))]
    end = time.monotonic() + seconds
    with selectors.DefaultSelector() as waiting:
        for number, player in enumerate(players):
            player.turn, player.sent, player.due = number, None, time.monotonic() + number / len(players) / 4
            waiting.register(player.socket, selectors.EVENT_READ, player)
        while time.monotonic() < end or any(player.sent for player in players):
            for player in players:
                if player.sent is None and player.due <= time.monotonic() < end:
                    player.turn += 1
                    player.sent = time.monotonic()
                    player.socket.sendall(player.request(*calls[player.turn % len(calls)]))
            if time.monotonic() > end + 20:
                raise ConnectionError("no answer within 20 seconds")
            for key, _ in waiting.select(0.005):
                player, operation = key.data, calls[key.data.turn % len(calls)][0]
                own = [source.systems[operation.system], source.codes[operation.name]]
                while True:
                    packets = unpack(player.next_frame())[1]
                    for packet in packets if isinstance(packets[0], list) else [packets]:
                        if player.sent and isinstance(packet[-1], list) and packet[-1][:2] == own:
                            times.append((time.monotonic() - player.sent) * 1e3)
                            player.sent, player.due = None, player.sent + 0.25
                    if len(player.received) < 4 or len(player.received) < 4 + int.from_bytes(player.received[:4], "big"):
                        break
    return times


WEEK = 7 * 86400


def coming_in_twice(run):
    """Guests without a name return after more than a week. Each passes the gate on one connection and then logs in on
    another."""
    server, ids = run.server, {}
    for device in (*(f"nameless{n}" for n in range(5)), "newest"):
        with Client(server) as client:
            ids[device] = client.account(device)[3]
    ids.pop("newest")  # the newest player is never deleted
    before = int(time.time()) - WEEK - 3600
    with server.stopped() as world:
        for player in ids.values():
            world.give(player, "PLAYER", registTime=before, loginTime=before, lastLoginTime=before)
            world.note(player, lastSeen=before)
    with contextlib.ExitStack() as clients:
        waiting = []
        for device in ids:
            first, second = (clients.enter_context(Client(server)) for _ in range(2))
            uid, _, player = first.account(device)[1:4]
            if first.ask("C_G_HandleClientLoginGate", "G_C_LoginGateResp", uid, player)[0] == 0:
                waiting.append((first, uid, player))
            second.account(device)
        time.sleep(len(ids) + 2)  # the server deletes one nameless player a second
        for client, uid, client.id in waiting:
            try:
                if client.ask("C_W_HandleClientLoginPlayer", "W_C_PlayerLoginResp", uid, client.id, 0, "", "", "", 0)[0] == 0:
                    client.exchange(client.message("C_P_RequestPlayerData", client.id))
            except OSError as error:
                run.revive("a guest who logs in twice", error)
                break
    return f"{len(waiting)} of {len(ids)} guests were between gate and world"


def holdings(player):
    """Returns how much of each currency the player has, and how many of each thing, by its unit and number."""
    return {name: player.basic[name] for name in BALANCES if name != "Stamina"} | {
        (unit, record): values.get("Count", 1)
        for unit in ("PACKAGE", "ITEM", "CARD") for record, values in player.units.get(unit, {}).items()}


def staying_in_a_lesson(run):
    """A guest for each step of the guide logs in again and again, and uses up what each login brings."""
    server, steps, visits = run.server, range(1001, 1047), 6
    devices = [f"step{step}" for step in steps]
    with Client(server).enter("pupil") as pupil, server.stopped() as world:
        for player, step in zip(world.copy(pupil.id, devices), steps):
            world.give(player, "BASIC", RookieStep=step, MaxWorkCard=3, MaxMap=100201, HistoryMaxMap=100201)
    for device in devices:
        left = {}
        for visit in range(visits):
            with Client(server).enter(device) as player:
                brought = [thing for thing, count in holdings(player).items() if count > left.get(thing, 0)]
                if brought and visit == visits - 1:
                    run.find(f"each login of {device} pays", brought)
                for goods, held in list(player.units.get("PACKAGE", {}).items()):
                    player.call("ITEMGROUP.lvUp", 1001, 1, {goods: held["Count"]})
                for piece in list(player.units.get("ITEM", {})):
                    player.call("ITEMGROUP.equipe", 1002, 1, piece)
                player.call("ITEM.decompose", list(player.units.get("ITEM", {}))[:-1])
                left = holdings(player)
    return f"{len(steps)} steps of the guide, {visits} logins each"


def founding_without_end(run):
    """Strangers found unions until old ones are dissolved to make room. The union of a friend who is away must stay."""
    server, devices = run.server, rich_players(run.server, 130)
    with Client(server).enter(friend := devices.pop()) as player:
        player.call("BASIC.createUnion", "holiday", 1)
        friends_id, union = player.id, player.basic["unionID"]
    with server.stopped() as world:
        unions = world.noted(0, "unions")
        unions[str(union)] |= {"level": 6}
        world.note(0, unions=unions)
        world.note(friends_id, lastSeen=int(time.time()) - WEEK - 3600)
    founded = 0
    for device in devices:
        with Client(server).enter(device, data=False) as stranger:
            founded += stranger.call("BASIC.createUnion", f"union{stranger.id}", 1).code == 0
    with Client(server).enter(friend) as player:
        if player.basic["unionID"] != union:
            run.find("strangers delete a friend's union", f"after founding {founded}")
    return f"{founded} unions founded"


def attacks(run):
    """First, single guests try to crash the server, to collect rewards without a limit, and to delete a friend's union.
    Then strangers and 290 guests attack a server with 3,000 more players. Fifty players mustn't notice it, and a friend
    must be able to log in."""
    for attack in (coming_in_twice, *(() if run.source.puzzle else (staying_in_a_lesson, founding_without_end))):
        print(f"{attack.__name__.replace('_', ' ')}: {attack(run)}", flush=True)
        run.server.begin_anew()
    server, longest = run.server, {}
    devices = rich_players(server, 340)
    with Client(server) as client:
        client.ask("C_A_HandleClientRegisterRequest", "A_C_ClientRegisterResp",
                   3, 0, 0, 0, "owner", client.proof("owner"), OWNER, "owner", "secret")
        client.enter("owner", kind=3, agent=OWNER, password="secret")
        many = client.account("passer-by")[3]
    with server.stopped() as world:
        world.copy(many, [f"passer-by {n}" for n in range(3000)])
    players = [Client(server).enter(device, data=False) for device in devices[:50]]
    for attack in (None, applications, *ATTACKS, *(PUZZLE_ATTACKS if run.source.puzzle else CARD_ATTACKS), returning):
        # The guests of `applications` do nothing else until `returning`.
        guests = devices[-8:] if attack in (applications, returning) else devices[50:-8]
        attackers = [multiprocessing.Process(target=attack, args=(server, guests[n::4]), daemon=True)
                     for n in range(4 if attack else 0)]
        for attacker in attackers:
            attacker.start()
        with concurrent.futures.ThreadPoolExecutor() as friend:
            entry = friend.submit(come_in, server)
            times = sorted(answer_times(players, run.seconds / 12))
            entry = entry.result()
        for attacker in attackers:
            if not attacker.is_alive():
                run.find(f"{attack.__name__} has ended by itself")
            attacker.kill()
            attacker.join()
        name = attack.__name__.replace("_", " ") if attack else "nothing"
        print(f"{name:20}{len(times):5} answers, median {times[len(times) // 2]:4.0f} ms, longest {times[-1]:4.0f} ms, a friend "
              f"logs in within {entry:4.1f} s, {server.megabytes('VmHWM')} MB at most", flush=True)
        if times[-1] > 500:
            run.find(f"players wait during {name}", f"{times[-1]:.0f} ms")
        if entry > 10:
            run.find(f"a friend can't log in during {name}", f"{entry:.0f} s")
        longest[name] = times[-1]
    if (size := server.log.stat().st_size) > 10**6:
        run.find("strangers fill the log", f"{size >> 10} KB")
    return f"longest answers {', '.join(f'{name} {longest[name]:.0f}' for name in longest)} ms"


def main():
    commands = {command.__name__: command for command in (mutate, greed, kill, load, attacks)}
    parser = argparse.ArgumentParser(description=__doc__, formatter_class=argparse.RawDescriptionHelpFormatter)
    parser.add_argument("server", type=Path)
    parser.add_argument("command", choices=commands)
    parser.add_argument("--puzzle", action="store_true", help="the match-3 mode's players")
    parser.add_argument("--seed", type=int, default=1)
    parser.add_argument("--seconds", type=float, default=36)
    parser.add_argument("--source", type=Path, help="the project's folder, if the program doesn't lie in its build/")
    options = parser.parse_args()
    most = resource.getrlimit(resource.RLIMIT_NOFILE)[1]
    resource.setrlimit(resource.RLIMIT_NOFILE, (most, most))
    program = options.server.resolve()
    with tempfile.TemporaryDirectory(prefix="siege") as folder:
        server = Server(program, Source(options.source or program.parent.parent, options.puzzle), folder)
        run = Run(server, options.seed, options.seconds)
        try:
            server.start()
            figures = commands[options.command](run)
        except OSError as error:
            run.find("the server fails", error)
            figures = "broken off"
        finally:
            server.kill()
    print(f"{options.command}: {figures}; {len(run.findings)} findings in {time.monotonic() - run.began:.0f} s")
    return bool(run.findings)


if __name__ == "__main__":
    sys.exit(main())
