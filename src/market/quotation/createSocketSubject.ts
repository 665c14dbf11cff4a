import { webSocket, type WebSocketSubject } from 'rxjs/webSocket';
import { socketFor } from '@/network/stream/socketFor';
import { jsonDeserializer, type QuotationMessage } from './jsonDeserializer';
import { quotationDependency } from './quotationDependency';

type Frame = string | QuotationMessage | undefined;

/** Sends strings, and emits parsed messages; `undefined` for unreadable frames. */
export type QuotationSocket = WebSocketSubject<Frame>;

/** Creates a socket that opens on subscription. */
export const createSocketSubject = (url: string, onOpen: () => void): QuotationSocket =>
  webSocket<Frame>({
    url,
    WebSocketCtor: socketFor(quotationDependency.getUserAgent?.()),
    serializer: String,
    deserializer: jsonDeserializer,
    openObserver: { next: onOpen },
  });
