import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { useDateFormatter } from '@/network/date/DateFormatter';

interface Props {
  /** Code of the packet. Empty if the server omits it: its details can't be opened then. */
  token: string;
  icon: ReactNode;
  title: string;
  /** In milliseconds. */
  time: number;
  amount: string;
  /** Text about its state. */
  state: string;
  /** Share buttons or a note, below the part that opens the details. */
  children?: ReactNode;
}

/** A packet in a list. A tap on its upper part opens the details. */
export const PacketCard = ({ token, icon, title, time, amount, state, children }: Props) => {
  const style = useStyle(styles);
  const { secondarySub } = useTheme();
  const { year_minute } = useDateFormatter();
  return (
    <View style={style.card}>
      <TouchableOpacity
        disabled={!token}
        onPress={() => navigate('RedPacketDetail', { redPacketToken: token })}
        style={style.packet}
      >
        {icon}
        <View style={style.words}>
          <View style={style.line}>
            <Text style={style.title}>{title}</Text>
            <Text style={style.amount}>{amount}</Text>
          </View>
          <View style={[style.line, style.secondLine]}>
            <Text style={style.note}>{year_minute(time)}</Text>
            <Text numberOfLines={2} style={[style.note, style.end]}>
              {state}
            </Text>
          </View>
        </View>
        {token !== '' && <ForwardArrow size={16} color={secondarySub} />}
      </TouchableOpacity>
      {children}
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { marginHorizontal: 16, marginBottom: 12, borderRadius: corner.card, backgroundColor: t.bgInfo },
  packet: { minHeight: 72, flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16 },
  words: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', gap: 12 },
  // With large fonts, each text gets its own line.
  secondLine: { flexWrap: 'wrap', rowGap: 2 },
  title: { flex: 1, ...font.body, fontWeight: '600', color: t.accent },
  amount: {
    ...font.body,
    fontWeight: '600',
    textAlign: 'right',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  end: { flexGrow: 1, flexShrink: 1, flexBasis: 100, textAlign: 'right' },
}));
