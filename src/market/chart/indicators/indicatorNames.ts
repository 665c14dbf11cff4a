import type { PlainMessageId, Translate } from '@/base/texts/translate';
import { Indicator } from './Indicator';

interface IndicatorNames {
  short: string;
  /** Full name. Undefined for the same indicators as `native`. */
  title?: PlainMessageId;
  /** Name of the indicator in the chart component. Undefined for those that only old settings can contain. */
  native?: string;
}

const names: Record<Indicator, IndicatorNames> = {
  none: { short: 'NONE' },
  ma: { short: 'MA', title: 'indicator_main_MA_title', native: 'MA' },
  ema: { short: 'EMA', title: 'indicator_main_EMA_title', native: 'EMA' },
  boll: { short: 'BOLL', title: 'indicator_main_BOLL_title', native: 'BOLL' },
  sar: { short: 'SAR', title: 'indicator_main_SAR_title', native: 'SAR' },
  vol: { short: 'VOL', title: 'indicator_sub_VOL_title', native: 'VOLUME' },
  macd: { short: 'MACD', title: 'indicator_sub_MACD_title', native: 'MACD' },
  kdj: { short: 'KDJ', title: 'indicator_sub_KDJ_title', native: 'KDJ' },
  rsi: { short: 'RSI', title: 'indicator_sub_RSI_title', native: 'RSI' },
  stochRsi: { short: 'StochRsi', title: 'indicator_sub_StochRsi_title', native: 'STOCH_RSI' },
  trix: { short: 'TRIX', title: 'indicator_sub_TRIX_title', native: 'TRIX' },
  obv: { short: 'OBV', title: 'indicator_sub_OBV_title', native: 'OBV' },
  wr: { short: 'WR', title: 'indicator_sub_WR_title', native: 'WR' },
  cci: { short: 'CCI', title: 'indicator_sub_CCI_title', native: 'CCI' },
  roc: { short: 'ROC', title: 'indicator_sub_ROC_title', native: 'ROC' },
  atr: { short: 'ATR', title: 'indicator_sub_ATR_title', native: 'ATR' },
  dmi: { short: 'DMI', title: 'indicator_sub_DMI_title', native: 'DMI' },
  vr: { short: 'VR', title: 'indicator_sub_VR_title', native: 'VR' },
  psy: { short: 'PSY', title: 'indicator_sub_PSY_title', native: 'PSY' },
  bias: { short: 'BIAS', title: 'indicator_sub_BIAS_title', native: 'BIAS' },
  brar: { short: 'ARBR' },
  cr: { short: 'CR' },
  dma: { short: 'DMA', title: 'indicator_sub_DMA_title', native: 'DMA' },
  emv: { short: 'EMV', title: 'indicator_sub_EMV_title', native: 'EMV' },
};

/** Undefined for unknown values, which earlier versions may have stored. */
const namesOf = (indicator: Indicator): IndicatorNames | undefined =>
  Object.hasOwn(names, indicator) ? names[indicator] : undefined;

export const indicatorToDisplayName = (indicator: Indicator): string => {
  const indicatorNames = namesOf(indicator);
  if (!indicatorNames) throw new Error('unknown indicator');
  return indicatorNames.short;
};

export const indicatorTitleName = (indicator: Indicator, translate: Translate): string => {
  const title = namesOf(indicator)?.title;
  return title ? translate(title) : 'NONE';
};

/** Name of the indicator in the chart component, or "NONE" if it can't be shown in charts. */
export const toCustomKlineIndicatorType = (indicator: Indicator): string =>
  namesOf(indicator)?.native ?? 'NONE';
