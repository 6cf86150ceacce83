"""The messages of the game's backend.proto, ready to use: wire.Request, wire.kind('PING_MSG')."""
import pathlib
import subprocess
import tempfile

from google.protobuf import descriptor_pb2, message_factory

PROTO = pathlib.Path(__file__).resolve().parents[2] / 'game/backend/wire/backend.proto'


def _load():
    with tempfile.NamedTemporaryFile() as compiled:
        subprocess.run(['protoc', f'--proto_path={PROTO.parent}', f'--descriptor_set_out={compiled.name}', PROTO.name],
                       check=True)
        files = descriptor_pb2.FileDescriptorSet.FromString(compiled.read()).file
    messages = message_factory.GetMessages(files)
    enums = next(iter(messages.values())).DESCRIPTOR.file.enum_types_by_name
    return {name.rpartition('.')[2]: message for name, message in messages.items()}, enums


_messages, _enums = _load()
globals().update(_messages)


def kind(name: str) -> int:
    return _enums['MessageTypes'].values_by_name[name].number


def kind_name(number: int) -> str:
    value = _enums['MessageTypes'].values_by_number.get(number)
    return value.name if value else str(number)


def result(name: str) -> int:
    return _enums['ResultCodes'].values_by_name['RESULT_' + name].number


def league_status(name: str) -> int:
    return _enums['ClStatusType'].values_by_name[name].number


def join_status(name: str) -> int:
    return _enums['ClJoinStatusType'].values_by_name[name].number
