/*
 * Draws one received packet as a `PacketCard`, with the sender as icon and title and the user's
 * own share as a positive amount. The packet arrives as a prop, and the state text comes from
 * `usePacketMessage`. If the caller asks for it, `LockNote` is placed inside the card and leads to
 * the `KycResultPage` when tapped.
 */
import Info from 'lucide-react-native/icons/info';
import { Text } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { UserAvatar } from '@/community/views/UserAvatar';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { withSign } from '@/platform/device/isRTL';
import type { RedPacket } from '@/rewards/redPackets/packets';
import { usePacketMessage } from '@/rewards/screens/redPackets/components/usePacketMessage';
import { PacketCard } from './PacketCard';

interface Props {
  packet: RedPacket;
  /** Shows a notice that the user has to verify their identity to withdraw. */
  showLockDesc?: boolean;
}

/**
 * A component of its own, so that its hooks run only while the note is shown.
 */
const LockNote = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { link } = useTheme();
  return (
    <TouchableOpacity onPress={() => navigate('KycResultPage')} style={style.lock}>
      <Info size={16} color={link} />
      <Text style={style.lockText}>{st('red_packet_lock')}</Text>
    </TouchableOpacity>
  );
};

/** A packet from which the user has received a share. */
export const RedPacketReceiveItem = ({ packet, showLockDesc = false }: Props) => {
  const st = useStr();
  const num = useNum();
  // `token` is the key of the packet, `coin` its currency.
  const { token, coin, senderName, senderAvatar, ownAmount, ownTime, createTime } = packet;
  // Fallbacks differ by field. An empty name becomes the "somebody" text, and an empty or zero
  // `ownTime` gives way to `createTime`. The amount is compared with undefined instead, so a share
  // of 0 is still formatted and doesn't turn into '--'. `usePacketMessage` is a hook, so its call
  // must stay outside of conditions although it stands within the JSX.
  return (
    <PacketCard
      token={token}
      icon={<UserAvatar person={{ avatar: senderAvatar, isExpert: false }} size={40} />}
      title={senderName || st('red_packet_somebody')}
      time={ownTime || createTime}
      amount={ownAmount === undefined ? '--' : withSign('+', num(ownAmount, { coin }))}
      state={usePacketMessage(packet)}
    >
      {showLockDesc && <LockNote />}
    </PacketCard>
  );
};

/**
 * `flex: 1` gives the text the width left by the icon, so a long translation wraps. The row then
 * grows beyond its `minHeight`.
 */
const styles = createStyles((t) => ({
  lock: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: 16,
    marginBottom: 16,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: corner.control,
    backgroundColor: t.primaryL1,
  },
  lockText: { flex: 1, ...font.label, fontWeight: '600', color: t.link },
}));
