import { Observable } from 'rxjs';
import { webSocket } from 'rxjs/webSocket';
import { createUserAgent } from '@/network/edition/edition';
import { SilenceWatch } from '@/network/stream/SilenceWatch';
import { socketFor } from '@/network/stream/socketFor';
import { isRecord } from '@/network/values';
import { parseJson } from '@/platform/connection/parseJson';

type Message = Record<string, unknown>;

interface ConnectionOptions {
  url: string;
  /** Message that the server must answer. Without it, dead connections are only detected when they close. */
  ping?: Message;
  onOpen?: () => void;
  /** Called after an error, and when the caller unsubscribes. */
  onEnd?: () => void;
}

/** Milliseconds to wait until the connection is open. */
export const openTimeout = 10_000;

const readMessage = ({ data }: MessageEvent): Message | undefined => {
  try {
    const message = parseJson(String(data));
    return isRecord(message) ? message : undefined;
  } catch {
    return undefined;
  }
};

/** Emits the messages of one connection. Always ends with an error, also if the server closes it or stops responding. */
export const connect = ({ url, ping, onOpen, onEnd }: ConnectionOptions) =>
  new Observable<Message>((subscriber) => {
    const fail = (reason: string) => subscriber.error(new Error(reason));
    const silenceWatch = new SilenceWatch({
      sendPing: () => {
        if (ping) socket.next(ping);
        return ping !== undefined;
      },
      // A ping was already sent. Act only if the server doesn't respond to it.
      onUnusualSilence: () => {},
      onNoResponse: () => fail('The server is silent'),
    });
    const openTimer = setTimeout(() => fail('The server does not answer'), openTimeout);
    const socket = webSocket<Message | undefined>({
      url,
      WebSocketCtor: socketFor(createUserAgent()),
      deserializer: readMessage,
      openObserver: {
        next: () => {
          clearTimeout(openTimer);
          silenceWatch.start();
          onOpen?.();
        },
      },
    });
    const subscription = socket.subscribe({
      next: (message) => {
        silenceWatch.onMessage();
        // On connections with a `ping`, the server sends pings, too.
        if (ping && message?.channel === 'ping') socket.next({ channel: 'pong' });
        else if (message) subscriber.next(message);
      },
      error: (error: unknown) => subscriber.error(error),
      complete: () => fail('The server has ended the connection'),
    });
    return () => {
      clearTimeout(openTimer);
      silenceWatch.stop();
      subscription.unsubscribe();
      onEnd?.();
    };
  });
