import { defer, map, type Observable, take } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { unreadableReply } from '@/network/request/reply';
import { isRecord } from '@/network/values';
import { randomId } from '@/platform/randomId';
import { type Fields, hosts } from './requests';

export interface Envelope<Data> {
  code?: number;
  message?: string;
  data?: Data;
}

/** The data of a reply, or its failure as the envelope that tells it. */
export const dataOf = <Data>(envelope: Envelope<Data>): Data => {
  if (envelope.code !== 0) throw envelope;
  return envelope.data as Data;
};

type Verb = 'GET' | 'POST' | 'DELETE';

/** The whole envelope. What was cut on its way is none: nobody knows whether the server has acted. */
const readEnvelope = <Data>(reply: Observable<Envelope<Data>>) =>
  reply.pipe(
    map((envelope) => {
      if (isRecord(envelope)) return envelope;
      throw unreadableReply(envelope);
    }),
  );

const signedAs = <Data>(
  verb: Verb,
  url: string,
  data?: Fields,
  once?: string,
): Observable<Envelope<Data>> => {
  const options = { url, data, authType: AuthType.Spot, signature: true, needProcessResp: false };
  if (verb === 'GET') return readEnvelope(Network.get<Envelope<Data>>(options));
  // What is cancelled twice is refused the second time, though it is gone.
  return readEnvelope(
    verb === 'DELETE'
      ? Network.delete$<Envelope<Data>>({ ...options, once: true })
      : Network.post<Envelope<Data>>({ ...options, once: once ?? randomId() }),
  );
};

/** Signs what a trading key wants, and keeps its tokens fresh. */
const createKeyResolver = () => ({
  requestSigner: {
    /** For the older service, by path. */
    getSignRequest: <Data>(verb: Verb, path: string, data?: Fields, once?: string) =>
      defer(() => signedAs<Data>(verb, hosts().TRADE_RPC_HOST + path, data, once)),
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
