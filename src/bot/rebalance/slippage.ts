import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { SlippageType } from '@/market/ticker/trade/botTerms';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { askWithBody, type Fields, hosts, sendChange } from '@/trade_api/requests';

// How much worse than the price a bot that keeps several coins in balance may trade: one setting for all its coins.

export interface SlippageSettings {
  min: number;
  max: number;
  /** Of the user's own choice only. */
  manualValue?: number;
  type: SlippageType;
  enable: boolean;
}

export interface RecommendedSlippage {
  base: string;
  slippage: Numeric;
}

/** Coins that differ have the recommended ones. */
export const getSlippageSettingsByCoins = (coins: readonly { slippage?: Numeric }[]): SlippageSettings => {
  const all = coins.map(({ slippage }) => new SafeDecimal(slippage).toNumber());
  const [min, max] = all.length ? [Math.min(...all), Math.max(...all)] : [0, 0];
  const enable = max > 0;
  return max > min
    ? { min, max, enable, type: SlippageType.AI }
    : { min, max, enable, type: SlippageType.MANUAL, manualValue: min };
};

const usual = '0.001';

interface Choice {
  settings: SlippageSettings;
  recommendValue?: readonly RecommendedSlippage[];
  symbols?: readonly { base: string; quote: string }[];
}

export const getSymbolSlippages = ({ settings, recommendValue = [], symbols = [] }: Choice) => {
  const recommended = new Map(recommendValue.map(({ base, slippage }) => [base, slippage]));
  const slippageOf = (base: string): Numeric => {
    if (!settings.enable) return 0;
    return settings.type === SlippageType.AI ? (recommended.get(base) ?? usual) : (settings.manualValue ?? 0);
  };
  return symbols.map(({ base, quote }) => ({
    base,
    quote,
    slippage: new SafeDecimal(slippageOf(base)).toFixed(),
  }));
};

const url = (path: string) => `${hosts().tradingBotApiHost}/${ExchangeOrderType.SR}/${path}/`;

export const srRecommendSlippage = (request: Fields): Observable<unknown> =>
  askWithBody(url('recommend_slippage'), request);

interface CoinSlippage {
  base: string;
  slippage?: Numeric;
  close_slippage?: Numeric;
}

/** "0" switches the limit off; what is empty stays as it is. */
const textOf = (value?: Numeric) =>
  value === undefined || value === '' ? undefined : new SafeDecimal(value).toFixed();

export const sRModifySlippage = (
  { orderId, portfolio }: { orderId: string; portfolio: readonly CoinSlippage[] },
  once?: string,
): Observable<string> =>
  sendChange(
    url(`${encodeURIComponent(orderId)}/modify_slippage`),
    {
      portfolio: portfolio.map(({ base, slippage, close_slippage }) => ({
        base,
        slippage: textOf(slippage),
        close_slippage: textOf(close_slippage),
      })),
    },
    { once },
  ).pipe(map(() => orderId));
