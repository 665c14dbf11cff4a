import { map, type Observable, of, takeUntil, tap, throwIfEmpty } from 'rxjs';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { RiskRule } from '@/network/dependency/TradeDependency';
import { userChange$ } from '@/network/user/userChange';
import { isRecord } from '@/network/values';
import { ErrorGenerate, TradeHttpErrorCode } from './errors';
import type { Method, RequestOptions } from './RequestOptions';

// Some requests, such as futures orders, contain data about the device (`bzdata`) and a signature of the app. The server uses them
// to check the risk of the request.

/** The type of device data that all rules use. */
export const BASIC = 0;

interface RequestRule {
  /** End of the path, as hosts can have a path of their own. */
  path: string;
  /** Only rules for POST have an effect. */
  method: Method;
  rule: RiskRule;
}

/** Requests that contain device data. */
const rules: RequestRule[] = [
  {
    path: '/apis/fapi/v2/order',
    method: 'POST',
    // `interval`: seconds before the next request contains device data again.
    rule: { bzDataType: BASIC, needRiskSignature: true, interval: 300 },
  },
];

/** Returns which device data and signature a request needs. */
export const getRiskControlRule = (url: string, method: string): RiskRule | undefined => {
  if (!URL.canParse(url)) return undefined;
  const { pathname } = new URL(url);
  return rules.find((entry) => pathname.endsWith(entry.path) && entry.method === method.toUpperCase())?.rule;
};

/** Time of the last request with device data, by URL. */
const attachedAt = new Map<string, number>();

const bodyOf = (data: RequestOptions['data']): Record<string, unknown> => {
  if (typeof data !== 'string') return { ...data };
  try {
    const body: unknown = JSON.parse(data);
    return isRecord(body) ? body : {};
  } catch {
    return {};
  }
};

/** Adds device data (`bzdata`) to a POST request, at most once per interval, and the signature flag. */
export const attachRiskControlInfo = (
  method: Method,
  options: RequestOptions,
): Observable<RequestOptions> => {
  const holder = getTradeDependencyInstance();
  // The app sets this function to `getRiskControlRule` when it starts.
  const rule =
    method === 'POST' && holder.tradeDependency?.getRequestRiskControlConfigRule?.(options.url, method);
  if (!rule) return of(options);

  const signed = { ...options, needRiskSignature: options.needRiskSignature ?? rule.needRiskSignature };
  const body = bodyOf(options.data);
  const last = attachedAt.get(options.url);
  const isRecent =
    rule.interval !== undefined && last !== undefined && Date.now() - last <= rule.interval * 1000;
  if ('bzdata' in body || rule.bzDataType === undefined || isRecent) return of(signed);
  return holder.calcEnvData(rule.bzDataType).pipe(
    // Don't send the request for another user.
    takeUntil(userChange$),
    throwIfEmpty(() =>
      ErrorGenerate.generateError(TradeHttpErrorCode.TradeUnAuthorized, 'trade_unAuthorized'),
    ),
    map((bzdata) => ({ ...signed, data: { ...body, bzdata } })),
    tap(() => attachedAt.set(options.url, Date.now())),
  );
};
