import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Envelope } from '@/rewards/screens/redPackets/components/Envelope';
import { packetColors } from '@/rewards/screens/redPackets/components/packetColors';

interface Props {
  /** Amount of all shares. Undefined while the input is incomplete. */
  total?: string;
  coin: string;
  /** Number of shares. Empty while it is invalid. */
  count: string;
  /** Message to the recipients. */
  wishing: string;
}

/** Preview of the packet while the user fills in the form. */
export const PacketPreview = ({ total, coin, count, wishing }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  return (
    <Envelope
      footer={
        <Text style={style.split}>{count && st('red_packet_preview_count', { count: Number(count) })}</Text>
      }
    >
      <View style={style.preview}>
        <Text style={style.wish}>{wishing.trim() || st('red_packet_wish')}</Text>
        <Text style={style.total}>{total ? num(total, { coin }) : st('red_packet_preview')}</Text>
      </View>
    </Envelope>
  );
};

const styles = createStyles(() => ({
  preview: { alignItems: 'center', gap: 4, paddingHorizontal: 24, paddingTop: 20, paddingBottom: 8 },
  wish: { ...font.body, textAlign: 'center', color: packetColors.white },
  total: {
    ...font.figure,
    fontWeight: '600',
    textAlign: 'center',
    color: packetColors.white,
    fontVariant: ['tabular-nums'],
  },
  split: {
    minHeight: 28,
    paddingHorizontal: 16,
    paddingBottom: 12,
    ...font.label,
    textAlign: 'center',
    color: packetColors.white,
  },
}));
