import { map } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { percentFieldValue } from '@/bot/create/formNumbers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Data, requireList, toOptionalText } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

/** Settings suggested by the server, as form values. `priceScale` and `takeProfit` are percentages. */
export interface MartingaleSuggestion {
  /** Such as "prudent". */
  riskType: string;
  /** Price change between two purchases. */
  priceScale: string;
  takeProfit: string;
  /** Number of purchases after the first one. */
  safetyOrders: string;
  /** Factor by which the size of these purchases grows. */
  volumeScale: string;
  /** For futures only. */
  leverage?: string;
  /** Past yearly return, as a fraction. */
  annualized?: string;
}

/** Returns an empty list if the server omits a required setting. */
const toSuggestions = (option: Data): MartingaleSuggestion[] => {
  const safetyOrders = toOptionalText(option.safety_orders);
  if (!toOptionalText(option.price_scale_param) || !toOptionalText(option.take_profit_ratio) || !safetyOrders)
    return [];
  return [
    {
      riskType: toOptionalText(option.risk_type) ?? '',
      priceScale: percentFieldValue(option.price_scale_param),
      takeProfit: percentFieldValue(option.take_profit_ratio),
      safetyOrders,
      volumeScale: toOptionalText(option.volume_scale) ?? '1',
      leverage: toOptionalText(option.leverage),
      annualized: toOptionalText(option.annualized),
    },
  ];
};

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

const suggestionsFor = (
  type: string,
  { base, quote }: Pair,
  trend?: string,
): ServerQuery<MartingaleSuggestion[]> => ({
  key: ['martingaleProposals', type, base, quote, trend],
  queryFn: () =>
    sendQuery(
      `${hosts().tradingBotApiHost}/${type}/ai_strategy/`,
      { base, quote, ...(trend && { trend }) },
      { authType: AuthType.None },
    ).pipe(map((response) => requireList(response, 'options').flatMap(toSuggestions))),
  staleTime: minute,
});

/** Suggestions for a spot martingale on a pair. Empty while loading. */
export const useMartingaleAIInfo = (pair: Pair) => {
  const {
    data = [],
    isLoading,
    error,
    refetch,
  } = useQuery(suggestionsFor(ExchangeOrderType.martingale, pair));
  return { proposals: data, isLoading, error, refetch };
};

/** Suggestions for a futures martingale. `trend`: "long" or "short". `info` is `undefined` while loading. */
export const useMTGFuturesAI = (pair: Pair, trend: string) => {
  const { data, isLoading, error, refetch } = useQuery(
    suggestionsFor(ExchangeOrderType.futures_martingale, pair, trend),
  );
  return { info: data, loading: isLoading, error, refetch };
};
