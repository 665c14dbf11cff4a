import { webSocket, type WebSocketSubject } from 'rxjs/webSocket';
import { jsonDeserializer, type QuotationMessage } from './jsonDeserializer';
import { quotationDependency } from './quotationDependency';

type Frame = string | QuotationMessage | undefined;

/** Texts go out as they are; messages come in, and nothing for a frame that can't be read. */
export type QuotationSocket = WebSocketSubject<Frame>;

/** The platform's socket, which on phones also says which app it belongs to. */
const socketFor = (userAgent: string | undefined) => {
  if (!userAgent?.trim()) return WebSocket;
  return class extends WebSocket {
    constructor(url: string, protocols?: string | string[]) {
      // @ts-expect-error Phones take a third argument, of which the browsers' types know nothing.
      super(url, protocols, { headers: { 'User-Agent': userAgent } });
    }
  };
};

/** A socket that opens when it is subscribed to. */
export const createSocketSubject = (url: string, onOpen: () => void): QuotationSocket =>
  webSocket<Frame>({
    url,
    WebSocketCtor: socketFor(quotationDependency.getUserAgent?.()),
    serializer: String,
    deserializer: jsonDeserializer,
    openObserver: { next: onOpen },
  });
