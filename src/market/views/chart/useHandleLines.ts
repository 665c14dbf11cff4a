import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { buildHandleLines, type HandleLine, type PlacedOrder } from '../../chart/handleLines';
import { useIndicatorData } from '../../chart/indicatorSetting';
import { priceText } from '../../chart/priceText';
import { klineColors } from './klineColors';

/** What a chart's owner wants to see at its prices. */
export interface PriceMarks {
  placedOrders?: PlacedOrder[];
  positionLimitLines?: HandleLine[];
  placedOrderLines?: { price: number; label: string; color: string }[];
  averagePrice?: number | string;
}

/** The price lines of a chart, as far as the user wants to see them. */
export const useHandleLines = (marks: PriceMarks, precision: number): HandleLine[] => {
  const { placedOrders, positionLimitLines, placedOrderLines, averagePrice } = marks;
  const translate = useStr();
  const theme = useTheme();
  const { showOrderInfo, showPositions, showSpotPositionsPrice } = useIndicatorData();
  return buildHandleLines({
    placedOrders: showOrderInfo ? placedOrders : undefined,
    positionLimitLines: showPositions ? positionLimitLines : undefined,
    placedOrderLines,
    averagePrice: showSpotPositionsPrice ? averagePrice : undefined,
    colors: klineColors(theme),
    formatPrice: (price) => priceText(price, precision),
    translate,
  });
};
