import { map } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { typedPercent } from '@/bot/create/typed';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Data, requireList, textOf } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

/** Settings suggested by the server, as form values: rates are percentages. */
export interface MartingaleSuggestion {
  riskType: string;
  priceScale: string;
  takeProfit: string;
  safetyOrders: string;
  volumeScale: string;
  /** For futures only. */
  leverage?: string;
  /** Past yearly return, as a fraction. */
  annualized?: string;
}

const toProposal = (option: Data): MartingaleSuggestion[] => {
  const safetyOrders = textOf(option.safety_orders);
  if (!textOf(option.price_scale_param) || !textOf(option.take_profit_ratio) || !safetyOrders) return [];
  return [
    {
      riskType: textOf(option.risk_type) ?? '',
      priceScale: typedPercent(option.price_scale_param),
      takeProfit: typedPercent(option.take_profit_ratio),
      safetyOrders,
      volumeScale: textOf(option.volume_scale) ?? '1',
      leverage: textOf(option.leverage),
      annualized: textOf(option.annualized),
    },
  ];
};

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

const proposalsFor = (
  type: string,
  { base, quote }: Pair,
  trend?: string,
): ServerQuery<MartingaleSuggestion[]> => ({
  key: ['martingaleProposals', type, base, quote, trend],
  ask: () =>
    sendQuery(
      `${hosts().tradingBotApiHost}/${type}/ai_strategy/`,
      { base, quote, ...(trend && { trend }) },
      { authType: AuthType.None },
    ).pipe(map((answer) => requireList(answer, 'options').flatMap(toProposal))),
  freshFor: minute,
});

/** Suggestions for a spot martingale on a pair. */
export const useMartingaleAIInfo = (pair: Pair) => {
  const { data = [], isLoading, error, refetch } = useQuery(proposalsFor(ExchangeOrderType.martingale, pair));
  return { proposals: data, isLoading, error, refetch };
};

/** Suggestions for a futures martingale in one direction. */
export const useMTGFuturesAI = (pair: Pair, trend: string) => {
  const { data, isLoading, error, refetch } = useQuery(
    proposalsFor(ExchangeOrderType.futures_martingale, pair, trend),
  );
  return { info: data, loading: isLoading, error, refetch };
};
