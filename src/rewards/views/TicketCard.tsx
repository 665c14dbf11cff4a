import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TagView } from '@/component/text/TagView';

interface Props {
  amount: string;
  coin: string;
  /** How it stands, where that needs a word. */
  tag?: string;
  /** A picture of that. */
  mark?: ReactNode;
  title: string;
  /** Until when it can be used, or when it was. */
  note?: string;
  /** What can be done with it now. */
  button?: { text: string; onPress: () => void; isBusy?: boolean };
  /** It is over: the amount steps back. */
  isOver?: boolean;
  /** It lies on a sheet. */
  isOnSheet?: boolean;
  children?: ReactNode;
}

/** Money that the exchange gives under conditions, as a ticket: what it is worth, and below the line what for. */
export const TicketCard = ({ amount, coin, tag, mark, title, note, button, children, ...props }: Props) => {
  const { isOver = !button, isOnSheet = false } = props;
  const style = useStyle(styles);
  const notch = [style.notch, isOnSheet && style.onSheet];
  return (
    <View style={[style.ticket, isOnSheet && style.raised]}>
      <View style={style.worth}>
        <Text style={[style.amount, isOver && style.off]}>
          {amount}
          <Text style={style.coin}>{` ${coin}`}</Text>
        </Text>
        {tag !== undefined && <TagView>{tag}</TagView>}
        {mark}
      </View>
      <View style={style.tear}>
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
            style={[style.button, button.isBusy && style.off]}
          >
            <Text style={style.buttonText}>{button.text}</Text>
          </TouchableOpacity>
        )}
      </View>
    </View>
  );
};

const hole = 12;

const styles = createStyles((t) => ({
  ticket: { borderRadius: corner.card, overflow: 'hidden', backgroundColor: t.bgSub },
  worth: {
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
  off: { opacity: 0.5 },
  tear: { height: hole, justifyContent: 'center', marginVertical: 4 },
  dashes: { marginHorizontal: 16, borderTopWidth: 1, borderStyle: 'dashed', borderColor: t.secondarySub },
  notch: {
    position: 'absolute',
    width: hole,
    height: hole,
    borderRadius: hole / 2,
    backgroundColor: t.bg,
  },
  raised: { backgroundColor: t.fill },
  onSheet: { backgroundColor: t.card },
  start: { start: -hole / 2 },
  end: { end: -hole / 2 },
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
