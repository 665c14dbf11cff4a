import type { SimpleFuturesOrder } from '../../oneClick/oneClickOrder';
import { SimpleFuturesTPSLUtils } from '../../exits/SimpleFuturesTPSLUtils';
import { convertTPSLParamsToV3, type TPOrSLParamsV3 } from '../../oneClick/TPSLParams';
import type { FeeRate } from '../../pair/feeRates';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** All that closes a one-click position by itself: its whole, or a part of it. */
export const exitsOf = (order: SimpleFuturesOrder): TPOrSLParamsV3[] => {
  const { tp_v3, sl_v3 } = convertTPSLParamsToV3(order.tp_sl_params_for_ui ?? {});
  const { profit_conf_list = [], loss_conf_list = [] } = order.tp_sl_params_for_ui_v3 ?? {};
  const parts = [...profit_conf_list, ...loss_conf_list].filter(({ is_from_v2 }) => !is_from_v2);
  return [tp_v3, sl_v3, ...parts].filter((exit) => exit !== undefined);
};

/** Where a take-profit or stop-loss fires, as the user sees prices; 0 where that isn't known, as with trailing ones. */
export const calculatePriceFromV3Conf = (
  { mode, value, expected_price }: Pick<TPOrSLParamsV3, 'mode' | 'value' | 'expected_price'>,
  order: SimpleFuturesOrder,
  feeRate: Pick<FeeRate, 'taker'>,
): SafeDecimal => {
  if (mode === 'simple_price') return new SafeDecimal(value);
  if (Number(expected_price) > 0)
    return new SafeDecimal(parsePriceForMode(expected_price, order.symbolForUI, order.symbolMode));
  if (mode === 'simple_rate')
    return SimpleFuturesTPSLUtils.tpslProfitRateToPrice({ order, tpslProfitRate: value, feeRate });
  if (mode === 'simple_amount')
    return SimpleFuturesTPSLUtils.tpslProfitToPrice({ order, tpslProfit: value, feeRate });
  return new SafeDecimal(0);
};
