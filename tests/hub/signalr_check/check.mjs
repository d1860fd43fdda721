// A client that nobody here wrote connects to the sample server, asks something and gets its answer.
import {HubConnectionBuilder, LogLevel} from '@microsoft/signalr';

const hub = new HubConnectionBuilder().withUrl(process.argv[2] + 'GameServer').configureLogging(LogLevel.Warning).build();
const answer = new Promise((resolve) => hub.on('CheckChannelAccountAllAck', (code, packet) => resolve({code, packet})));
await hub.start();
await hub.invoke('CheckChannelAccountAllReq', Buffer.from([0x93, 1, 0xa2, 0x6d, 0x65, 1]).toString('base64'));  // [1, "me", 1]
const {code, packet} = await answer;
await hub.stop();
if (code !== 0 || Buffer.from(packet, 'base64').toString('hex') !== '9190') throw new Error(`unexpected: ${code} ${packet}`);  // [[]]
console.log('@microsoft/signalr asked and was answered');
