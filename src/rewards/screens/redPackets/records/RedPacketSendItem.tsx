/*
 * Draws one sent packet as a `PacketCard`, with the total as a negative amount and a text for how
 * far its shares are taken. `isOpenToOthers` and the code then decide what stands below: buttons
 * that copy or share the code, a notice that the code is missing, or nothing. Copying takes just
 * the code, while sharing hands over the whole packet.
 */
import Copy from 'lucide-react-native/icons/copy';
import Share2 from 'lucide-react-native/icons/share-2';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { actionLabel } from '@/component/button/actionLabel';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { copyText } from '@/component/toast/copyText';
import { withSign } from '@/platform/device/isRTL';
import type { RedPacket } from '@/rewards/redPackets/packets';
import { isOpenToOthers, sentStateOf, sentStateTexts } from '@/rewards/redPackets/packetState';
import { GiftIcon } from '@/rewards/screens/redPackets/components/GiftIcon';
import { sharePacket } from '@/rewards/screens/redPackets/components/sharePacket';
import { PacketCard } from './PacketCard';

/** A sent packet with its state. While shares are left, it has buttons to share it, unless its code (`token`) is missing. */
export const RedPacketSendItem = ({ packet }: { packet: RedPacket }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { secondary, link } = useTheme();
  const { token, coin, totalAmount, totalCount, receivedCount, wishing, createTime } = packet;
  // A total that isn't a number shows as '--': `Number(undefined)` is NaN, whereas '50' passes and
  // gets its minus sign. The state text is chosen by `sentStateOf` and receives both counts, so
  // with 2 of 5 shares taken, `taken` is 2 and `count` is 5. The two blocks inside the card
  // exclude each other, as both need an open packet but one needs a code and the other an empty
  // one.
  return (
    <PacketCard
      token={token}
      icon={<GiftIcon />}
      title={wishing || st('red_packet_wish')}
      time={createTime}
      amount={Number.isNaN(Number(totalAmount)) ? '--' : withSign('-', num(totalAmount, { coin }))}
      state={st(sentStateTexts[sentStateOf(packet)], { taken: num(receivedCount), count: num(totalCount) })}
    >
      {token !== '' && isOpenToOthers(packet) && (
        <View style={style.shareButtons}>
          <TouchableOpacity
            aria-label={st('red_packet_copy_code', { code: token })}
            onPress={() => copyText(token)}
            style={style.shareButton}
          >
            <Text style={style.code}>{token}</Text>
            <Copy size={16} color={secondary} />
          </TouchableOpacity>
          <TouchableOpacity
            aria-label={actionLabel(st('common_share'), token)}
            onPress={() => sharePacket(packet)}
            style={style.shareButton}
          >
            <Share2 size={16} color={link} />
            <Text style={style.share}>{st('common_share')}</Text>
          </TouchableOpacity>
        </View>
      )}
      {token === '' && isOpenToOthers(packet) && (
        <Text style={style.missingCode}>{st('red_packet_codeless')}</Text>
      )}
    </PacketCard>
  );
};

/**
 * The buttons are 44 high around icons of 16, which leaves 14 free above an icon. The negative
 * margin takes back 12 of that, so the row doesn't look detached from the card's text.
 * `shareButtons` and `missingCode` share the same `paddingStart`, which keeps both variants in
 * line and follows the reading direction.
 */
const styles = createStyles((t) => ({
  shareButtons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: 16,
    marginTop: -12,
    paddingStart: 68,
    paddingEnd: 16,
    paddingBottom: 4,
  },
  missingCode: { paddingStart: 68, paddingEnd: 16, paddingBottom: 16, ...font.label, color: t.secondary },
  shareButton: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  code: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  share: { ...font.body, fontWeight: '600', color: t.link },
}));
