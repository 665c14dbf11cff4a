import { map, type Observable } from 'rxjs';
import { getTradeDependencyInstance } from '../dependency/holder';
import { Network } from '../request/Network';

/** The exchange's clock at this moment, in milliseconds; nothing when the reply does not tell it. */
export const fetchServerTime = (): Observable<number | undefined> =>
  Network.get<{ timestamp?: unknown }>({
    url: `${getTradeDependencyInstance().getRunTimeHost().publicApiHost}/timestamp/`,
    headers: { 'Cache-Control': 'no-cache' },
  }).pipe(map(({ timestamp }) => (Number.isFinite(timestamp) ? Number(timestamp) : undefined)));
