/*
 * Draws one order as a row of texts and buttons, with nothing kept between renders. Callers pass
 * the size, price and state as finished texts. The row itself adds the translated side, the pair's
 * display names and the formatted time. Pressing the pair hands its coins to the trade page, while
 * the buttons at the end run the callbacks that the caller supplied.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { actionLabel } from '@/component/button/actionLabel';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { PairName } from '@/market/views/pair/PairName';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { changeSpotPageSymbol } from '@/order/tradePage';

/**
 * `text` is the caption and also the React key, so two actions of one row must not have the same
 * text.
 */
interface Action {
  text: string;
  onPress: () => void;
}

interface Props {
  /** Key of the pair: "BTC/USDT". */
  symbol: string;
  /** `undefined` if the side is unknown. */
  isBuy?: boolean;
  /** Size and price. */
  fact: string;
  /** Less important text below, such as the filled part. */
  note: string;
  /** Shown at the end of the note's line. */
  aside?: ReactNode;
  time: number;
  /**
   * Without actions, or with an empty array, no button is drawn. `StopLimitOrder` passes an empty
   * array once its order has stopped running.
   */
  actions?: readonly Action[];
  /** The order is being changed. */
  isBusy?: boolean;
}

/** Row for an order of any type, open or ended. */
export const SpotOrderRow = (props: Props) => {
  // `isBusy` disables and dims the actions alone. The link to the pair keeps working while an
  // order is being changed.
  const { symbol, isBuy, fact, note, aside, time, actions, isBusy = false } = props;
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const st = useStr();
  const { year_minute: timeText } = useDateFormatter();
  // `base` and `quote` identify the pair for navigation, whereas the display names are only for
  // texts and labels.
  const { base, quote, baseDisplay, quoteDisplay } = useSymbolWithDefault(symbol);
  // Compared with `undefined` because `false` is a known side: `false` gives the text for a sale,
  // and only a missing value gives an empty text, which hides the side below.
  const side = isBuy === undefined ? '' : st(isBuy ? 'spot_order_buy' : 'spot_order_sell');
  // The same caption can occur in many rows, so each button's label also receives the pair, the
  // side and `fact`.
  return (
    <View style={style.order}>
      <View style={style.line}>
        <View style={style.title}>
          {side !== '' && <Text style={[style.side, isBuy ? style.buy : style.sell]}>{side}</Text>}
          <TouchableOpacity
            hitSlop={12}
            onPress={() => changeSpotPageSymbol({ base, quote })}
            style={style.pair}
          >
            <PairName coin={baseDisplay} quote={quoteDisplay} />
            <ForwardArrow size={16} color={secondary} />
          </TouchableOpacity>
        </View>
        <Text style={style.note}>{timeText(time)}</Text>
      </View>
      <Text style={style.fact}>{fact}</Text>
      <View style={style.line}>
        <Text style={[style.note, style.wide]}>{note}</Text>
        {aside}
        {actions?.map(({ text, onPress }) => (
          <TouchableOpacity
            key={text}
            aria-label={actionLabel(text, `${baseDisplay}/${quoteDisplay}`, `${side} ${fact}`)}
            disabled={isBusy}
            hitSlop={{ top: 6, bottom: 6 }}
            onPress={onPress}
            style={[style.action, isBusy && style.resting]}
          >
            <Text style={style.actionText}>{text}</Text>
          </TouchableOpacity>
        ))}
      </View>
    </View>
  );
};

/**
 * `title` and `pair` may shrink, which leaves room for the time beside a long name. `wide` takes
 * the spare width of the last line and so pushes `aside` and the buttons to its end. A button is
 * at least 32 high, and its `hitSlop` of 6 above and below makes the touch area at least 44.
 */
const styles = createStyles((t) => ({
  order: { gap: 4, paddingVertical: 12, borderBottomWidth: 1, borderColor: t.divider },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  title: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 6 },
  pair: { flexShrink: 1, flexDirection: 'row', alignItems: 'center' },
  side: { ...font.body, fontWeight: '600' },
  buy: { color: t.increase },
  sell: { color: t.decrease },
  // In right-to-left languages, numbers alone would be aligned to the wrong side.
  fact: {
    alignSelf: 'flex-start',
    ...font.body,
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  wide: { flex: 1 },
  action: {
    minHeight: 32,
    paddingHorizontal: 16,
    justifyContent: 'center',
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  resting: { opacity: 0.5 },
  actionText: { ...font.label, fontWeight: '600', color: t.accent },
}));
