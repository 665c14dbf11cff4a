/*
 * Shows how much of a packet has been taken, as counts, amounts and a bar, then what was returned
 * and who received a share. Shares derives one permission from the packet, which both goes to
 * usePacketReceivers and decides whether the list is drawn, so the two can't disagree. fractionOf
 * turns the amounts into the proportions of the bar, and Receiver draws a row of the list.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { UserAvatar } from '@/community/views/UserAvatar';
import { PagedRows } from '@/component/list/PagedRows';
import { TagView } from '@/component/text/TagView';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { type PacketReceiver, type RedPacket, usePacketReceivers } from '@/rewards/redPackets/packets';
import { packetColors } from '@/rewards/screens/redPackets/components/packetColors';

/**
 * Share of the total as a number for the bar: 30 of 120 gives 0.25. The amount must lie between 0
 * and the total, as the caller also uses 1 minus the result as a flex value.
 */
const fractionOf = (amount: string, total: string): number => {
  const fraction = Number(amount) / Number(total);
  // A total of 0 gives NaN or Infinity, and text that isn't a number gives NaN. Both become 0,
  // which leaves the bar empty.
  return Number.isFinite(fraction) ? fraction : 0;
};

/**
 * The column of words takes the free width, so a long nickname is cut off before it reaches the
 * amount. An empty nickname gets the same fallback as a missing one.
 */
const Receiver = ({ receiver, coin }: { receiver: PacketReceiver; coin: string }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { month_minute } = useDateFormatter();
  // isBest comes with the receiver. A row can't work it out, as it doesn't know the other amounts,
  // and the list is loaded in pages.
  const { nickname, avatar, amount, time, isBest } = receiver;
  return (
    <View style={style.row}>
      <UserAvatar person={{ avatar, isExpert: false }} size={32} />
      <View style={style.words}>
        <Text numberOfLines={1} style={style.name}>
          {nickname || st('red_packet_somebody')}
        </Text>
        <Text style={style.note}>{month_minute(time)}</Text>
      </View>
      <View style={style.end}>
        <Text style={style.amount}>{num(amount, { coin })}</Text>
        {isBest && <TagView style={style.best}>{st('red_packet_best')}</TagView>}
      </View>
    </View>
  );
};

/** Received and returned amounts of a packet, with the list of receivers. */
export const Shares = ({ packet }: { packet: RedPacket }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // returnedAmount is compared as a number below, since a text such as "0.00" would count as true.
  // A value that isn't a number also hides the line, as NaN > 0 is false.
  const { token, coin, totalAmount, receivedAmount, returnedAmount, receivedCount, totalCount } = packet;
  // The server returns the receivers only to the sender and to each other.
  const canSeeReceivers = packet.isOwn || packet.ownAmount !== undefined;
  // A hook can't be skipped for some packets, so the permission is passed as an argument.
  const receivers = usePacketReceivers(token, canSeeReceivers);
  // The bar consists of two flex parts, such as 0.25 and 0.75. It follows the amounts and not the
  // counts: if 5 of 10 shares hold 80 of 100 coins, it is filled to 80%. Screen readers skip it,
  // as the texts above say the same.
  return (
    <View style={style.card}>
      <View style={style.summary}>
        <Text role="heading" style={style.title}>
          {st('red_packet_taken', { taken: num(receivedCount), count: num(totalCount) })}
        </Text>
        <Text style={style.sum}>
          {st('red_packet_taken_amount', {
            // `of` formats the number like `coin`, but omits the unit.
            taken: num(receivedAmount, { of: coin }),
            total: num(totalAmount, { coin }),
          })}
        </Text>
      </View>
      <View aria-hidden style={style.track}>
        <View style={[style.part, { flex: fractionOf(receivedAmount, totalAmount) }]} />
        <View style={{ flex: 1 - fractionOf(receivedAmount, totalAmount) }} />
      </View>
      {Number(returnedAmount) > 0 && (
        <Text style={style.sum}>
          {st(packet.isOwn ? 'red_packet_came_back' : 'red_packet_went_back', {
            amount: num(returnedAmount, { coin }),
          })}
        </Text>
      )}
      {canSeeReceivers && (
        <PagedRows pages={receivers} emptyState={st('red_packet_nobody_yet')} isSection>
          {(receiver) => <Receiver key={receiver.userId} receiver={receiver} coin={coin} />}
        </PagedRows>
      )}
    </View>
  );
};

/**
 * The automatic margin of `sum` pushes the amounts to the end of the line, even after wrapping.
 * `track` hides its overflow so that the filled part gets the rounded corners too.
 */
const styles = createStyles((t) => ({
  card: { gap: 12, padding: 16, borderRadius: corner.card, backgroundColor: t.card },
  summary: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 12 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  sum: {
    marginStart: 'auto',
    ...font.label,
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
  track: { height: 8, flexDirection: 'row', borderRadius: 4, overflow: 'hidden', backgroundColor: t.fill },
  part: { backgroundColor: packetColors.band },
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: 2 },
  name: { ...font.body, color: t.accent },
  note: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  end: { alignItems: 'flex-end', gap: 2 },
  amount: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  best: { alignSelf: 'flex-end' },
}));
