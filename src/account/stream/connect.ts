import { Observable } from 'rxjs';
import { webSocket } from 'rxjs/webSocket';
import { createUserAgent } from '@/network/edition/edition';
import { SilenceWatch } from '@/network/stream/SilenceWatch';
import { socketFor } from '@/network/stream/socketFor';
import { isRecord } from '@/network/values';
import { parseJson } from '@/platform/connection/parseJson';

type Message = Record<string, unknown>;

interface Line {
  url: string;
  /** What the server answers at once; where it answers nothing, only its own end and a phone that has slept end the line. */
  ping?: Message;
  onOpen?: () => void;
  onEnd?: () => void;
}

/** Milliseconds for a connection to come about. */
const openTimeout = 10_000;

const readMessage = ({ data }: MessageEvent): Message | undefined => {
  try {
    const message = parseJson(String(data));
    return isRecord(message) ? message : undefined;
  } catch {
    return undefined;
  }
};

/** The messages of one connection. However it ends, it ends as a failure, and so does a server that falls silent. */
export const connect = ({ url, ping, onOpen, onEnd }: Line) =>
  new Observable<Message>((subscriber) => {
    const fail = (reason: string) => subscriber.error(new Error(reason));
    const watch = new SilenceWatch({
      ask: () => {
        if (ping) socket.next(ping);
        return ping !== undefined;
      },
      onQuiet: () => {},
      onSilence: () => fail('The server is silent'),
    });
    const opening = setTimeout(() => fail('The server does not answer'), openTimeout);
    const socket = webSocket<Message | undefined>({
      url,
      WebSocketCtor: socketFor(createUserAgent()),
      deserializer: readMessage,
      openObserver: {
        next: () => {
          clearTimeout(opening);
          watch.start();
          onOpen?.();
        },
      },
    });
    const listening = socket.subscribe({
      next: (message) => {
        watch.onMessage();
        // Either side may ask the other.
        if (ping && message?.channel === 'ping') socket.next({ channel: 'pong' });
        else if (message) subscriber.next(message);
      },
      error: (error: unknown) => subscriber.error(error),
      complete: () => fail('The server has ended the connection'),
    });
    return () => {
      clearTimeout(opening);
      watch.stop();
      listening.unsubscribe();
      onEnd?.();
    };
  });
