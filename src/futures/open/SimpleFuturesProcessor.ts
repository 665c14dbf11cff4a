import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { setLocalDefaultLeverage, useInvestInfo, useLeverage } from './openingChoices';
import { type TPOrSLParams, type TPSLParams, tpslValueShortcut } from '../oneClick/TPSLParams';
import { useRecommendSlippage } from './useRecommendSlippage';
import { useTPSLOnOpen } from './useTPSLOnOpen';

interface Entered {
  /** The pair that is traded. */
  symbolInfo: Pick<ExchangeSymbol, 'limit'>;
  symbolMode: GridFuturesMode;
  tpsl: TPSLParams;
}

/** What the user has entered, as it is shown, and as it is sent: prices of coin-margined pairs are shown turned over. */
export const parseInputRealAndDisplayParams = ({ symbolInfo, symbolMode, tpsl }: Entered) => {
  const toReal = (side: TPOrSLParams): TPOrSLParams => {
    if (symbolMode !== GridFuturesMode.coin_m || side.mode !== 'simple_price') return side;
    const value = parseInputPriceToReal(tpslValueShortcut(side), tradedDecimals(symbolInfo), symbolMode);
    // A price that can't be turned over would close at once, or never.
    return Number(value) > 0 ? { ...side, details: [{ value: String(value) }] } : {};
  };
  const { profit, loss } = tpsl;
  return {
    tpslDisplay: { ...(profit && { profit }), ...(loss && { loss }) },
    tpslReal: { ...(profit && { profit: toReal(profit) }), ...(loss && { loss: toReal(loss) }) },
  };
};

/** The one-click futures form. */
export const SimpleFuturesProcessor = {
  useLeverage,
  setLocalDefaultLeverage,
  useInvestInfo,
  useTPSLOnOpen,
  useRecommendSlippage,
  parseInputRealAndDisplayParams,
};
