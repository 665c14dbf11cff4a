import { defer, map, type Observable, take } from 'rxjs';
import { asTold, defineRecord, figure, text } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { isRecord } from '@/network/values';
import { randomId } from '@/platform/proof/randomId';
import { type Fields, hosts } from './ask';
import { AuthType } from './AuthType';
import { Network } from './Network';
import { malformedReplyError } from './reply';

const readEnvelope = defineRecord({ code: figure(), message: text(), data: asTold });
export type Envelope = ReturnType<typeof readEnvelope>;

/** The data of a reply, or its failure as the envelope that tells it. */
export const contentOf = (envelope: Envelope): unknown => {
  if (envelope.code !== 0) throw envelope;
  return envelope.data;
};

type Verb = 'GET' | 'POST' | 'DELETE';

/** The whole envelope. What was cut on its way is none: nobody knows whether the server has acted. */
const asEnvelope = (reply: Observable<unknown>): Observable<Envelope> =>
  reply.pipe(
    map((envelope) => {
      if (isRecord(envelope)) return readEnvelope(envelope);
      throw malformedReplyError(envelope);
    }),
  );

const signedAs = (verb: Verb, url: string, data?: Fields, once?: string): Observable<Envelope> => {
  const options = { url, data, authType: AuthType.Spot, signature: true, needProcessResp: false };
  if (verb === 'GET') return asEnvelope(Network.get(options));
  // Sent once: a second request to cancel the same would be refused, though the first one has worked.
  return asEnvelope(
    verb === 'DELETE'
      ? Network.delete$({ ...options, once: true })
      : Network.post({ ...options, once: once ?? randomId() }),
  );
};

/** Signs what a trading key wants, and keeps its tokens fresh. */
const createKeyResolver = () => ({
  requestSigner: {
    /** For the older service, by path. */
    getSignRequest: (verb: Verb, path: string, data?: Fields, once?: string) =>
      defer(() => signedAs(verb, hosts().TRADE_RPC_HOST + path, data, once)),
    /** For the newer services, by address. The whole envelope comes back. */
    getSignRequestV2: signedAs,
  },
  tradingTokenManager: {
    /** Drops tokens that are refused as expired though `Network` has renewed them: the next request fetches new ones. */
    updateAccessToken: () => {
      const { getTradingToken, tradeDependency } = getTradeDependencyInstance();
      getTradingToken()
        .pipe(take(1))
        .subscribe({
          next: (refused) => refused && tradeDependency?.renewTradingToken?.(refused),
          error: () => {},
        });
    },
  },
});
export type KeyResolver = ReturnType<typeof createKeyResolver>;

let resolver: KeyResolver | undefined;

/** The one key resolver of this run. */
export const acquireKeyResolver = (): KeyResolver => (resolver ??= createKeyResolver());
