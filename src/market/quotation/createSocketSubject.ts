import { webSocket, type WebSocketSubject } from 'rxjs/webSocket';
import { socketFor } from '@/network/stream/socketFor';
import { jsonDeserializer, type QuotationMessage } from './jsonDeserializer';
import { quotationDependency } from './quotationDependency';

type Frame = string | QuotationMessage | undefined;

/** Texts go out as they are; messages come in, and nothing for a frame that can't be read. */
export type QuotationSocket = WebSocketSubject<Frame>;

/** A socket that opens when it is subscribed to. */
export const createSocketSubject = (url: string, onOpen: () => void): QuotationSocket =>
  webSocket<Frame>({
    url,
    WebSocketCtor: socketFor(quotationDependency.getUserAgent?.()),
    serializer: String,
    deserializer: jsonDeserializer,
    openObserver: { next: onOpen },
  });
