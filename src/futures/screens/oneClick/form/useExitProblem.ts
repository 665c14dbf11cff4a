import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';
import { SimpleFuturesTPSLProcessor } from '../../../oneClick/SimpleFuturesTPSLProcessor';
import type { InvestInfo } from '../../../oneClick/SimpleFuturesTPSLUtils';
import type { TPSLParams } from '../../../oneClick/TPSLParams';
import { useFeeRate } from '../../../pair/feeRates';
import type { CustomOrderSide } from '../../../terms/orders';

interface Opening {
  symbol: ExchangeSymbol;
  investInfo: InvestInfo;
  leverage: number;
  entryPrice?: Numeric;
  exits: TPSLParams;
}

/** Says whether exits that were set before still fit: the price, the leverage and the side can have changed since. */
export const useExitProblem = ({ symbol, entryPrice, exits, ...opening }: Opening) => {
  const st = useStr();
  const { base, quote, options } = symbol;
  const { buyLimit, sellLimit } = SimpleFuturesTPSLProcessor.useOpenTPSLLimit({
    ...opening,
    base,
    quote,
    feeRate: useFeeRate(symbol.symbol),
    triggerPrice: String(entryPrice ?? ''),
    priceByRateSide: 'BUY',
    tpslParams: exits,
    symbolMode: options?.futuresMode,
  });
  return (side: CustomOrderSide): string | undefined => {
    const limits = side === 'BUY' ? buyLimit : sellLimit;
    const { getTPOrSLState } = SimpleFuturesTPSLProcessor;
    const states = [getTPOrSLState(exits.profit, limits.tp), getTPOrSLState(exits.loss, limits.sl)];
    return states.every((state) => state === 'normal' || state === 'not_set')
      ? undefined
      : st('one_click_exits_off');
  };
};
