import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { investErrorInfo } from './investErrorInfo';
import {
  setLocalDefaultInvest,
  setLocalDefaultLeverage,
  setLocalDefaultReverseMargin,
  useInvestInfo,
  useLeverage,
  useMode,
  useTPSLMode,
} from './openingChoices';
import { openPosition } from './openOneClick';
import { cancelOpening, changeSlippage, raisePosition } from '../oneClick/positionChanges';
import { closeOneClick, closePartOneClick } from '../close/closeOneClick';
import { SimpleFuturesAPI } from '../oneClick/SimpleFuturesAPI';
import { isPerpetual, useSlippageAdvice } from './slippageAdvice';
import { type TPOrSLParams, type TPSLParams, tpslValueShortcut } from '../oneClick/TPSLParams';
import { cacheTPSLOnOpen, useTPSLOnOpen } from './useTPSLOnOpen';

interface Advised {
  base: string;
  quote: string;
  trend: 'long' | 'short';
}

const useRecommendSlippage = ({ base, quote, trend }: Advised, enabled = true) =>
  useSlippageAdvice({
    key: ['recommendSlippage', base, quote],
    ask: () => SimpleFuturesAPI.getRecommendSlippage({ base, quote }),
    enabled: enabled && base !== '' && quote !== '' && isPerpetual(base, quote),
    choose: (advice) => (trend === 'long' ? advice.long_slippage : advice.short_slippage),
  });

interface Entered {
  /** The pair that is traded. */
  symbolInfo: Pick<ExchangeSymbol, 'limit'>;
  symbolMode: GridFuturesMode;
  tpsl: TPSLParams;
}

/** What the user has entered, as it is shown, and as it is sent: prices of coin-margined pairs are shown turned over. */
const parseInputRealAndDisplayParams = ({ symbolInfo, symbolMode, tpsl }: Entered) => {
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

/** The one-click futures form, and what can be done to its positions. */
export const SimpleFuturesProcessor = {
  useLeverage,
  setLocalDefaultLeverage,
  useInvestInfo,
  setLocalDefaultInvest,
  setLocalDefaultReverseMargin,
  investErrorInfo,
  useMode,
  useTPSLMode,
  useTPSLOnOpen,
  cacheTPSLOnOpen,
  useRecommendSlippage,
  getRecommendSlippage: SimpleFuturesAPI.getRecommendSlippage,
  updateSlippage: changeSlippage,
  parseInputRealAndDisplayParams,
  cancelLimitOrder: cancelOpening,
  openPosition,
  raisePosition,
  closePartOneClick,
  closeOneClick,
};
