/*
 * Loads a packet by its code and shows its header, shares and dates over a colored band. The page
 * first checks that it has a code, then `Packet` runs the query and draws the title bar at once,
 * while `Content` waits for the data. The button for sharing appears only when the packet is
 * loaded and `isOpenToOthers` accepts it.
 */
import Share2 from 'lucide-react-native/icons/share-2';
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { ParamsList } from '@/component/row/ParamsList';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { packetDetail, type RedPacket } from '@/rewards/redPackets/packets';
import { isOpenToOthers, sentStateOf } from '@/rewards/redPackets/packetState';
import { MissingPacketCode } from '@/rewards/screens/redPackets/components/MissingPacketCode';
import { packetColors } from '@/rewards/screens/redPackets/components/packetColors';
import {
  RedPacketHeader,
  RedPacketHeaderAction,
} from '@/rewards/screens/redPackets/components/RedPacketHeader';
import { sharePacket } from '@/rewards/screens/redPackets/components/sharePacket';
import { AppMark } from '@/share/views/AppMark';
import { RedPacketDetailHeader } from './RedPacketDetailHeader';
import { Shares } from './Shares';

const Content = ({ packet }: { packet: RedPacket }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { year_minute } = useDateFormatter();
  // When everything is taken, the end of the opening period no longer matters. Its value becomes
  // undefined, which `omitEmpty` leaves out of the list, as it does for a missing invitation code.
  const isAllTaken = sentStateOf(packet) === 'received';
  return (
    <View style={style.content}>
      <RedPacketDetailHeader packet={packet} />
      <Shares packet={packet} />
      <View style={style.card}>
        <ParamsList
          omitEmpty
          data={[
            { title: st('red_packet_sent_at'), value: year_minute(packet.createTime) },
            {
              title: st('red_packet_open_until'),
              value: isAllTaken ? undefined : year_minute(packet.expireTime),
            },
            { title: st('red_packet_invitation_code'), value: packet.invitationCode },
          ]}
        />
      </View>
      <View style={style.footer}>
        <AppMark size={20} />
        {packet.isOwn && isOpenToOthers(packet) && <Text style={style.tip}>{st('red_packet_own_tip')}</Text>}
      </View>
    </View>
  );
};

const Packet = ({ token }: { token: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  const packetQuery = useQuery(packetDetail(token));
  // The data decides what is shown: if a later refetch fails while `packet` is still there, the
  // details stay and the error isn't displayed.
  const { data: packet } = packetQuery;
  // The band comes first and is positioned absolutely, so it takes no space, lies behind the title
  // bar and the first content, and scrolls away with them. `end` is undefined while loading and
  // `false` for a packet that can't be shared; the header fills the gap in both cases.
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>
      <View style={style.band} />
      <RedPacketHeader
        title={st('red_packet_detail')}
        end={
          packet &&
          isOpenToOthers(packet) && (
            <RedPacketHeaderAction
              label={st('common_share')}
              icon={<Share2 size={20} color={packetColors.white} />}
              onPress={() => sharePacket(packet)}
            />
          )
        }
      />
      {packet ? (
        <Content packet={packet} />
      ) : (
        <View style={[style.content, style.card]}>
          <PageLoadingOrError query={packetQuery} />
        </View>
      )}
    </ScrollView>
  );
};

/** Details of a packet, for its sender and for users with a share. */
export default function RedPacketDetail() {
  const style = useStyle(styles);
  const { redPacketToken } = useParams('RedPacketDetail') ?? {};
  // Checked here and not in `Packet`, so that the query there always has a code and no hook is
  // called conditionally.
  if (!redPacketToken) return <MissingPacketCode />;
  return (
    <View style={style.page}>
      <Packet token={redPacketToken} />
    </View>
  );
}

/**
 * `start` and `end` of 0 stretch the band over the full width in both text directions. Its height
 * is fixed, so a long `Content` continues on the page's own background.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bgUI },
  band: { position: 'absolute', top: 0, start: 0, end: 0, height: 250, backgroundColor: packetColors.band },
  content: { gap: 12, marginTop: 16, marginHorizontal: 16 },
  card: { paddingHorizontal: 16, paddingVertical: 8, borderRadius: corner.card, backgroundColor: t.card },
  footer: { alignItems: 'center', gap: 8, paddingTop: 12 },
  tip: { ...font.label, textAlign: 'center', color: t.secondary },
}));
