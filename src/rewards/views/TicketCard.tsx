/*
 * Draws a bonus or coupon as a ticket with an amount row, a perforation and a lower part for the
 * purpose and the next action. The card keeps no state: texts arrive ready for display, and taps
 * go to the caller's `onPress`. `isOnSheet` has to match the place of the card, because the holes
 * of the perforation are painted in the color of the background behind it.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TagView } from '@/component/text/TagView';

/**
 * An empty `note` is left out, but an empty `tag` is still drawn, since the tag is only compared
 * with undefined. While `button.isBusy` is true, the button is faded and disabled, so a second tap
 * doesn't call `onPress` again.
 */
interface Props {
  /**
   * Without the coin, which the card appends after a space: '5.00' and 'USDT' become '5.00 USDT'.
   */
  amount: string;
  coin: string;
  /** Text about its state, if needed. */
  tag?: string;
  /** Icon of its state. */
  stateIcon?: ReactNode;
  title: string;
  /** When it expires, or when it was used. */
  note?: string;
  /** The next action. */
  button?: { text: string; onPress: () => void; isBusy?: boolean };
  /** Grays out the amount. Default: true without a button. */
  isDimmed?: boolean;
  /** Adapts the colors to the background of a sheet. */
  isOnSheet?: boolean;
  /**
   * Shown between the title and the note.
   */
  children?: ReactNode;
}

/** Card for bonuses and coupons, drawn as a ticket: amount above the perforation, purpose below it. */
export const TicketCard = ({
  amount,
  coin,
  tag,
  stateIcon,
  title,
  note,
  button,
  children,
  ...props
}: Props) => {
  // The default also applies if `isDimmed` is passed as undefined. A card without a button that
  // should keep its full color must pass false, as `BonusTicket` does for a bonus that isn't past.
  const { isDimmed = !button, isOnSheet = false } = props;
  const style = useStyle(styles);
  // The later style wins, so on a sheet `notchOnSheet` replaces the page color of the holes.
  const notch = [style.notch, isOnSheet && style.notchOnSheet];
  return (
    <View style={[style.ticket, isOnSheet && style.ticketOnSheet]}>
      <View style={style.amountRow}>
        <Text style={[style.amount, isDimmed && style.dimmed]}>
          {amount}
          <Text style={style.coin}>{` ${coin}`}</Text>
        </Text>
        {tag !== undefined && <TagView>{tag}</TagView>}
        {stateIcon}
      </View>
      <View style={style.perforation}>
        <View style={[notch, style.start]} />
        <View style={style.dashes} />
        <View style={[notch, style.end]} />
      </View>
      <View style={style.use}>
        <View style={style.words}>
          <Text style={style.title}>{title}</Text>
          {children}
          {Boolean(note) && <Text style={style.note}>{note}</Text>}
        </View>
        {button && (
          <TouchableOpacity
            role="button"
            aria-busy={button.isBusy}
            disabled={button.isBusy}
            hitSlop={6}
            onPress={button.onPress}
            style={[style.button, button.isBusy && style.dimmed]}
          >
            <Text style={style.buttonText}>{button.text}</Text>
          </TouchableOpacity>
        )}
      </View>
    </View>
  );
};

/**
 * Diameter of the holes and height of the perforation row. With 12, each circle has a radius of 6
 * and is moved 6 beyond the edge, where `overflow: 'hidden'` of the ticket cuts it to a half
 * circle.
 */
const notchSize = 12;

/**
 * The notches are placed with `start` and `end`, so they also fit right-to-left layouts. The
 * dashes begin 16 from the edge, clear of the 6 that a notch covers.
 */
const styles = createStyles((t) => ({
  ticket: { borderRadius: corner.card, overflow: 'hidden', backgroundColor: t.bgSub },
  amountRow: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    paddingHorizontal: 16,
    paddingTop: 12,
  },
  amount: {
    flexShrink: 1,
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  coin: { fontSize: 14, fontWeight: '400', color: t.secondary },
  dimmed: { opacity: 0.5 },
  perforation: { height: notchSize, justifyContent: 'center', marginVertical: 4 },
  dashes: { marginHorizontal: 16, borderTopWidth: 1, borderStyle: 'dashed', borderColor: t.secondarySub },
  notch: {
    position: 'absolute',
    width: notchSize,
    height: notchSize,
    borderRadius: notchSize / 2,
    backgroundColor: t.bg,
  },
  ticketOnSheet: { backgroundColor: t.fill },
  notchOnSheet: { backgroundColor: t.card },
  start: { start: -notchSize / 2 },
  end: { end: -notchSize / 2 },
  use: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingBottom: 16 },
  words: { flex: 1, gap: 2 },
  title: { ...font.body, color: t.accent },
  note: { ...font.label, color: t.secondary },
  button: {
    minHeight: 32,
    justifyContent: 'center',
    paddingHorizontal: 16,
    paddingVertical: 6,
    borderRadius: corner.control,
    backgroundColor: t.action,
  },
  buttonText: { ...font.body, fontWeight: '600', color: t.whiteFont },
}));
