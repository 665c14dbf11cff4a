/*
 * Draws a card with a packet's sender, kind, message and amount, plus up to two parts that react
 * to a tap. A viewer with a share can go on to the suggestions of chooseProduct, and the sender
 * can copy the code while isOpenToOthers holds. The two conditions are independent, so a sender
 * who also took a share sees both parts. No state is kept here: everything follows from the packet
 * passed in, so a reloaded packet is enough to update the card.
 */
import Copy from 'lucide-react-native/icons/copy';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { UserAvatar } from '@/community/views/UserAvatar';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { TagView } from '@/component/text/TagView';
import { copyText } from '@/component/toast/copyText';
import { packetKinds } from '@/rewards/redPackets/packetForm';
import type { RedPacket } from '@/rewards/redPackets/packets';
import { isOpenToOthers } from '@/rewards/redPackets/packetState';
import { amountFontSize } from '@/rewards/screens/redPackets/components/amountFontSize';
import { usePacketMessage } from '@/rewards/screens/redPackets/components/usePacketMessage';
import { chooseProduct } from './chooseProduct';

/** Sender, message and amount of a packet. */
export const RedPacketDetailHeader = ({ packet }: { packet: RedPacket }) => {
  const st = useStr();
  // With `of`, the formatted number has no unit, so the coin is drawn as a text of its own. The
  // font size is chosen from the formatted text, so both calls below need the same options.
  const num = useNum();
  // `styles` is declared below the component. That works because this line runs on render, when
  // the module has been evaluated.
  const style = useStyle(styles);
  const { link, secondary } = useTheme();
  // An undefined ownAmount means that the viewer has no share. The checks below compare with
  // undefined and don't test the value itself.
  const { isOwn, ownAmount, totalAmount, coin, token } = packet;
  // The user's share comes first, as the note below is about it.
  const displayedAmount = ownAmount ?? (isOwn ? totalAmount : undefined);
  // If a sender took 8 of 100, the figure is 8. Without a share, the sender sees 100, and other
  // users see no figure at all. usePacketMessage is a hook although it is called within the JSX,
  // so it must stay outside the conditional parts.
  return (
    <View style={style.card}>
      <View style={style.sender}>
        <UserAvatar person={{ avatar: packet.senderAvatar, isExpert: false }} size={24} />
        <Text numberOfLines={1} style={style.name}>
          {packet.senderName || st('red_packet_somebody')}
        </Text>
        <TagView>{st(packetKinds[packet.type].title)}</TagView>
      </View>
      <Text style={style.message}>{usePacketMessage(packet)}</Text>
      {displayedAmount !== undefined && (
        <View style={style.figure}>
          <Text style={[style.amount, amountFontSize(num(displayedAmount, { of: coin }), 48)]}>
            {num(displayedAmount, { of: coin })}
          </Text>
          <Text style={style.unit}>{coin}</Text>
        </View>
      )}
      {ownAmount !== undefined && (
        // Suggests uses for the received coins.
        <TouchableOpacity onPress={() => chooseProduct(packet)} style={style.use}>
          <Text style={style.note}>{st('red_packet_in_account')}</Text>
          <View style={style.linkRow}>
            <Text style={style.link}>{st('red_packet_use')}</Text>
            <ForwardArrow size={16} color={link} />
          </View>
        </TouchableOpacity>
      )}
      {isOwn && isOpenToOthers(packet) && (
        <TouchableOpacity
          aria-label={st('red_packet_copy_code', { code: token })}
          onPress={() => copyText(packet.token)}
          style={style.copy}
        >
          <Text style={style.code}>{token}</Text>
          <Copy size={16} color={secondary} />
        </TouchableOpacity>
      )}
    </View>
  );
};

/**
 * A long name shrinks and is cut off, while the avatar and the tag keep their size. The unit wraps
 * below the figure if both don't fit in a line. `amount` sets no font size, as amountFontSize adds
 * it.
 */
const styles = createStyles((t) => ({
  card: { alignItems: 'center', padding: 20, borderRadius: corner.card, backgroundColor: t.card },
  sender: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  message: { paddingTop: 8, ...font.large, textAlign: 'center', color: t.secondary },
  figure: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'center',
    columnGap: 8,
    paddingTop: 12,
  },
  amount: {
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  unit: { ...font.large, color: t.secondary },
  use: { alignItems: 'center', gap: 4, paddingTop: 8 },
  linkRow: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  copy: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  note: { ...font.body, color: t.secondary },
  link: { ...font.body, fontWeight: '600', color: t.link },
  code: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
}));
