/*
 * Confirms that a packet was created and offers ways to share it. The token from the route decides
 * what is shown: without one, the whole page is replaced by `MissingPacketCode`, and with one,
 * `Ready` queries the packet and lists the share options. Sharing doesn't wait for that query, as
 * the bare token stands in for the packet until its data is there. The button in the footer leads
 * on to the list of sent packets.
 */
import Check from 'lucide-react-native/icons/check';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { ForwardArrow } from '@/component/icon/arrows';
import { useQuery } from '@/network/query/useQuery';
import { packetDetail } from '@/rewards/redPackets/packets';
import { isOpenToOthers } from '@/rewards/redPackets/packetState';
import { MissingPacketCode } from '@/rewards/screens/redPackets/components/MissingPacketCode';
import { packetColors } from '@/rewards/screens/redPackets/components/packetColors';
import { RedPacketHeader } from '@/rewards/screens/redPackets/components/RedPacketHeader';
import { shareOptions } from '@/rewards/screens/redPackets/components/sharePacket';

/**
 * A component of its own, so that the query runs only once the page has a token. Hooks can't be
 * called conditionally in the page itself.
 */
const Ready = ({ token }: { token: string }) => {
  const st = useStr();
  const { data } = useQuery(packetDetail(token));
  // While `data` is missing, the tip is shown and `share` gets just `{ token }`. Once the packet
  // is known, the tip stays only if others can still open it.
  return (
    <>
      <View style={styles.head}>
        <View style={styles.disc}>
          <Check size={40} strokeWidth={3} color={packetColors.band} />
        </View>
        <Text role="heading" style={styles.title}>
          {st('red_packet_ready')}
        </Text>
        {(!data || isOpenToOthers(data)) && <Text style={styles.text}>{st('red_packet_own_tip')}</Text>}
      </View>
      <View style={styles.card}>
        {shareOptions.map(({ key, title, icon: Icon, share }) => (
          <TouchableOpacity key={key} onPress={() => share(data ?? { token })} style={styles.row}>
            <Icon size={24} color={textColor} />
            <Text style={styles.optionTitle}>{st(title)}</Text>
            <ForwardArrow size={20} color={arrowColor} />
          </TouchableOpacity>
        ))}
      </View>
    </>
  );
};

/** Shown after a packet was sent, with options for sharing its link. */
export default function RedPacketCreateResult() {
  const st = useStr();
  const { bottom } = useSafeAreaInsets();
  // The fallback `{}` keeps the destructuring from throwing if the page is opened without
  // parameters.
  const { redPacketToken } = useParams('RedPacketCreateResult') ?? {};
  // Has to stay below the hooks, as React needs the same hooks in each render. An empty token
  // counts as missing, too.
  if (!redPacketToken) return <MissingPacketCode />;
  return (
    <View style={styles.page}>
      <RedPacketHeader title={st('red_packet')} />
      <ScrollView contentContainerStyle={styles.content}>
        <Ready token={redPacketToken} />
      </ScrollView>
      <View style={[styles.footer, { paddingBottom: bottom + 16 }]}>
        <VButton
          style={styles.done}
          textStyle={styles.doneText}
          text={st('red_packet_done')}
          onPress={() => navigate('RedPacketRecords', { kind: 'send' })}
        />
      </View>
    </View>
  );
}

// The same in light and dark mode.
const textColor = '#292C33';
const arrowColor = '#DBDEE6';

/**
 * The radius of 40 is half of the 80 wide disc, which makes it a circle. `flex: 1` in
 * `optionTitle` pushes the arrow to the end of the row.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: packetColors.band },
  content: { paddingHorizontal: 16, paddingBottom: 24 },
  head: { alignItems: 'center', gap: 8, paddingTop: 32, paddingBottom: 32 },
  disc: {
    width: 80,
    height: 80,
    marginBottom: 8,
    borderRadius: 40,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: packetColors.white,
  },
  title: { ...font.figure, fontWeight: '600', textAlign: 'center', color: packetColors.white },
  text: { ...font.large, textAlign: 'center', color: packetColors.white },
  card: { borderRadius: corner.card, backgroundColor: packetColors.white },
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  optionTitle: { flex: 1, ...font.large, color: textColor },
  footer: { paddingHorizontal: 16 },
  done: { backgroundColor: packetColors.white },
  doneText: { color: textColor },
});
