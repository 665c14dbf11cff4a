import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { checkTriggerPriceInput } from '@/bot/futuresGrid/position/triggers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import type { FuturesGridOrder } from '@/trade_api/orders/kinds/futuresGrids';

const problems = {
  empty: undefined,
  zero: 'input_number_greater_than_0',
  reached: 'bot_trigger_reached',
  liquidated: 'bot_trigger_liquidated',
} as const;

/** The price for which a change of a futures grid is to wait: as it was typed, and as its pair is traded. */
export const useTriggerPrice = ({ grid, symbol }: { grid: FuturesGridOrder; symbol: ExchangeSymbol }) => {
  const st = useStr();
  const [typed, onChange] = useState('');
  const price = parseInputPriceToReal(typed, tradedDecimals(symbol), grid.mode);
  const wrong = checkTriggerPriceInput({
    price: typed && (price ?? '0'),
    liquidationUp: grid.estimate_liquidation_price_up,
    liquidationDown: grid.estimate_liquidation_price_down,
  });
  const id = wrong && problems[wrong];
  return { typed, onChange, price, problem: id && st(id) };
};
