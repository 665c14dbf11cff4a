import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { optionalFraction, optionalLoss } from '@/bot/create/formNumbers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CopySignal } from './copySignals';

// A smart copy is a bot that follows trading signals: those of an expert, or the user's own.

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

/** Decimals of the stops in percent. */
export const stopDecimals = 1;

interface SmartCopySettings {
  /** Reinvests profits. */
  isCompounding: boolean;
  /** Both stops are percentages of the investment, without a sign. Empty if not set. */
  takeProfit: string;
  stopLoss: string;
}

/** Sends fractions, negative for the stop-loss, and 0 for stops that aren't set: otherwise the expert's stops would be used. */
export const smartCopySettings = ({ isCompounding, takeProfit, stopLoss }: SmartCopySettings) => ({
  compound: isCompounding,
  profit_stop_ratio: optionalFraction(takeProfit) ?? '0',
  loss_stop_ratio: optionalLoss(stopLoss) ?? '0',
});

interface SmartCopy extends SmartCopySettings {
  pair: Pair;
  signal: CopySignal;
  amount: string;
  /** For futures. Default: the signal's leverage. */
  leverage?: number;
}

/** Request to create a smart copy. */
export const smartCopyRequest = ({ pair, signal, amount, leverage, ...settings }: SmartCopy) => ({
  type: ExchangeOrderType.SC,
  base: pair.base,
  quote: pair.quote,
  amount,
  market: signal.market,
  ...(signal.leverage && { trade_type: 'futures', leverage: String(leverage ?? signal.leverage.usual) }),
  kol_signal_id: signal.id || undefined,
  signal_name: signal.name,
  signal_type: signal.type,
  signal_param: signal.param,
  ...smartCopySettings(settings),
});
