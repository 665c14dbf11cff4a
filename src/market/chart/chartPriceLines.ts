import type { Translate } from '@/base/texts/translate';

/** A horizontal price line in a chart. It has a label at the left end, and a tag on the price axis at the right end. */
export interface ChartPriceLine {
  price: number;
  /** Text of the tag. */
  tag: string;
  /** Color of the tag, and the default for the label and the line. */
  color: string;
  /** Text and look of the label. By default, it repeats the text of the tag. */
  left?: {
    text: string;
    textColor: string;
    textFontFamily: string;
    backgroundColor: string;
    borderColor: string;
    fontSize: number;
  };
  line?: { color: string; style: 'solid' | 'dashed' };
  /** Fills the area between the line and another price. */
  band?: { to: number; color: string };
  /** The line is an order of a bot. As a grid can have dozens, the chart labels only some of them. */
  isOfBot?: boolean;
}

/** `increase` and `decrease` are for the tags of orders, `kLineIncrease` and `kLineDecrease` for their lines and labels. */
export interface ChartPriceLineColors {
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

interface LineOptions {
  /** Undefined if placed orders are hidden. */
  placedOrders?: PlacedOrder[];
  /** Average prices, liquidation prices and exits of futures positions. Undefined if positions are hidden. */
  positionLines?: ChartPriceLine[];
  /** Any other labelled lines, such as the mark price. */
  otherLines?: { price: number; label: string; color: string }[];
  /** Average cost of the coins in the spot account. Empty or undefined if it is unknown or hidden. */
  averagePrice?: number | string;
  colors: ChartPriceLineColors;
  formatPrice: (price: number | string) => string;
  translate: Translate;
}

const averageLineColor = '#3B7FFF';
const labelFont = { textFontFamily: 'MiSans-Regular', fontSize: 11 };

/**
 * One line per price: manual orders replace bot orders of the same price. They also come last, as the chart places the labels of
 * the last lines first, and omits others that overlap.
 */
const orderLines = (
  orders: PlacedOrder[],
  { colors, formatPrice, translate }: LineOptions,
): ChartPriceLine[] => {
  const frame = { ...labelFont, backgroundColor: colors.divider, borderColor: colors.frame };
  const manualOrders = orders.filter(({ isOfBot }) => !isOfBot);
  const botOrders = orders.filter(({ isOfBot }) => isOfBot);
  const orderByPrice = new Map<number, PlacedOrder>();
  // The first order at a price gets the line, so manual orders come first here, and last in the result.
  for (const order of [...manualOrders, ...botOrders])
    if (!orderByPrice.has(order.price)) orderByPrice.set(order.price, order);
  const hasLine = (order: PlacedOrder) => orderByPrice.get(order.price) === order;
  return [...botOrders, ...manualOrders].filter(hasLine).map(({ price, side, isOfBot }) => {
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

const averageLine = (
  price: number | string,
  { colors, formatPrice, translate }: LineOptions,
): ChartPriceLine => {
  const tag = `${translate('position_avg_price')} ${formatPrice(price)}`;
  return {
    price: Number(price),
    tag,
    color: '#0459ff',
    left: {
      ...labelFont,
      text: tag,
      textColor: averageLineColor,
      backgroundColor: colors.divider,
      borderColor: colors.frame,
    },
    line: { color: averageLineColor, style: 'dashed' },
  };
};

/** Returns all price lines of a chart, from the bottom layer to the top. */
export const buildChartPriceLines = (lines: LineOptions): ChartPriceLine[] => {
  const { placedOrders = [], positionLines = [], otherLines = [], averagePrice } = lines;
  return [
    ...orderLines(placedOrders, lines),
    ...positionLines,
    ...otherLines.map(({ price, label, color }) => ({ price, tag: label, color })),
    ...(averagePrice !== undefined && Number(averagePrice) > 0 ? [averageLine(averagePrice, lines)] : []),
  ];
};
