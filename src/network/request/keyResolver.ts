import { defer, map, type Observable, take } from 'rxjs';
import { defineRecord, numberOrNaN, rawValue, text } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { randomId } from '@/platform/proof/randomId';
import { AuthType } from './AuthType';
import { Network } from './Network';
import { malformedReplyError } from './reply';
import { type Fields, hosts } from './requests';

const readEnvelope = defineRecord({ code: numberOrNaN(), message: text(), data: rawValue });
export type Envelope = ReturnType<typeof readEnvelope>;

/** Returns the data of a response. Throws the whole envelope if it contains an error. */
export const unwrapEnvelope = (envelope: Envelope): unknown => {
  if (envelope.code !== 0) throw envelope;
  return envelope.data;
};

type Verb = 'GET' | 'POST' | 'DELETE';

/** Parses the whole envelope. If it lacks the code, the result of the request is unknown. */
const asEnvelope = (reply: Observable<unknown>): Observable<Envelope> =>
  reply.pipe(
    map((envelope) => {
      const read = readEnvelope(envelope);
      if (Number.isNaN(read.code)) throw malformedReplyError(envelope);
      return read;
    }),
  );

/** `requestId`: idempotency key of a POST request. */
const sendSigned = (verb: Verb, url: string, data?: Fields, requestId?: string): Observable<Envelope> => {
  // `needProcessResp: false`: the response keeps its envelope, also if it contains an error.
  const options = { url, data, authType: AuthType.Spot, signature: true, needProcessResp: false };
  if (verb === 'GET') return asEnvelope(Network.get(options));
  // Never retried: repeating a cancellation would fail, although the first request succeeded.
  return asEnvelope(
    verb === 'DELETE'
      ? Network.delete$({ ...options, once: true })
      : Network.post({ ...options, once: requestId ?? randomId() }),
  );
};

/**
 * Sends requests that are signed with the user's trading key, such as spot orders and withdrawals, and renews the tokens for them.
 * The names are those that other areas expect: `getSignRequest` doesn't return a request, but sends it.
 */
const createKeyResolver = () => ({
  requestSigner: {
    /** Sends a request to the older service (`TRADE_RPC_HOST`). `path` is relative to its host. */
    getSignRequest: (verb: Verb, path: string, data?: Fields, requestId?: string) =>
      defer(() => sendSigned(verb, hosts().TRADE_RPC_HOST + path, data, requestId)),
    /** Sends a request to one of the newer services. `url` includes the host. */
    getSignRequestV2: sendSigned,
  },
  tradingTokenManager: {
    /** Removes tokens that are rejected as expired despite their renewal in `Network`. The next request gets new ones. */
    updateAccessToken: () => {
      const { getTradingToken, tradeDependency } = getTradeDependencyInstance();
      getTradingToken()
        .pipe(take(1))
        .subscribe({
          next: (rejected) => rejected && tradeDependency?.discardTradingTokens?.(rejected),
          error: () => {},
        });
    },
  },
});
export type KeyResolver = ReturnType<typeof createKeyResolver>;

let resolver: KeyResolver | undefined;

/** Returns the shared instance. */
export const acquireKeyResolver = (): KeyResolver => (resolver ??= createKeyResolver());
