import type { Translate } from '@/base/texts/translate';

/** A price line over the candles. */
export interface HandleLine {
  price: number;
  /** Stands at the line's right end. */
  tag: string;
  color: string;
  /** The label at the line's left end. */
  left?: {
    text: string;
    textColor: string;
    textFontFamily: string;
    backgroundColor: string;
    borderColor: string;
    fontSize: number;
  };
  line?: { color: string; style: 'solid' | 'dashed' };
  /** Fills the space between the line and another price. */
  band?: { to: number; color: string };
  /** May be one of dozens: the chart lets only a few of them speak. */
  isOfBot?: boolean;
}

export interface HandleLineColors {
  increase: string;
  decrease: string;
  kLineIncrease: string;
  kLineDecrease: string;
  divider: string;
  frame: string;
}

export interface PlacedOrder {
  price: number;
  side: string;
  isOfBot?: boolean;
}

interface Lines {
  /** Nothing while placed orders are not shown. */
  placedOrders?: PlacedOrder[];
  /** Nothing while positions are not shown. */
  positionLimitLines?: HandleLine[];
  placedOrderLines?: { price: number; label: string; color: string }[];
  /** Nothing while the average price is not shown. */
  averagePrice?: number | string;
  colors: HandleLineColors;
  /** A price as the pair's prices are written. */
  formatPrice: (price: number | string) => string;
  translate: Translate;
}

const averageColor = '#3B7FFF';
const labelFont = { textFontFamily: 'MiSans-Regular', fontSize: 11 };

/** One a price. Those by hand come last: they stay where a bot has the same price, and are the first to have room. */
const orderCircles = (orders: PlacedOrder[], { colors, formatPrice, translate }: Lines): HandleLine[] => {
  const frame = { ...labelFont, backgroundColor: colors.divider, borderColor: colors.frame };
  const byHand = orders.filter(({ isOfBot }) => !isOfBot);
  const ofBots = orders.filter(({ isOfBot }) => isOfBot);
  const firstOfPrice = new Map([...byHand, ...ofBots].toReversed().map((order) => [order.price, order]));
  const isFirstOfPrice = (order: PlacedOrder) => firstOfPrice.get(order.price) === order;
  return [...ofBots, ...byHand].filter(isFirstOfPrice).map(({ price, side, isOfBot }) => {
    const isBuy = side === 'buy';
    const text = `${formatPrice(price)} ${translate(isBuy ? 'order_circle_buy' : 'order_circle_sell')}`;
    const lineColor = isBuy ? colors.kLineIncrease : colors.kLineDecrease;
    return {
      price,
      tag: ` ${text}`,
      color: isBuy ? colors.increase : colors.decrease,
      left: { ...frame, text, textColor: lineColor },
      line: { color: lineColor, style: 'solid' },
      ...(isOfBot && { isOfBot }),
    };
  });
};

const averageLine = (price: number | string, { colors, formatPrice, translate }: Lines): HandleLine => {
  const tag = `${translate('position_avg_price')} ${formatPrice(price)}`;
  return {
    price: Number(price),
    tag,
    color: '#0459ff',
    left: {
      ...labelFont,
      text: tag,
      textColor: averageColor,
      backgroundColor: colors.divider,
      borderColor: colors.frame,
    },
    line: { color: averageColor, style: 'dashed' },
  };
};

/** All price lines of a chart, from the lowest layer to the highest. */
export const buildHandleLines = (lines: Lines): HandleLine[] => {
  const { placedOrders = [], positionLimitLines = [], placedOrderLines = [], averagePrice } = lines;
  return [
    ...orderCircles(placedOrders, lines),
    ...positionLimitLines,
    ...placedOrderLines.map(({ price, label, color }) => ({ price, tag: label, color })),
    ...(averagePrice !== undefined && Number(averagePrice) > 0 ? [averageLine(averagePrice, lines)] : []),
  ];
};
