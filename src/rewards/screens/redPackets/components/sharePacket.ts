import Copy from 'lucide-react-native/icons/copy';
import ImagePlus from 'lucide-react-native/icons/image-plus';
import Link from 'lucide-react-native/icons/link';
import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { showActions } from '@/component/sheet/showActions';
import { copyText } from '@/component/toast/copyText';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { redPacketShareLink } from '@/rewards/redPackets/packetLink';
import type { RedPacket } from '@/rewards/redPackets/packets';
import { openPoster } from '@/share/openPoster';
import type { PosterData } from '@/share/poster';

/** A packet can be shared before its details are loaded: its code (`token`) is enough. */
type ShareablePacket = Pick<RedPacket, 'token'> & Partial<RedPacket>;

const linkOf = ({ token, invitationCode }: ShareablePacket) => redPacketShareLink(token, invitationCode);
const messageOf = (packet: ShareablePacket) =>
  `${packet.wishing || $st('red_packet_wish')}\n${linkOf(packet)}`;

const posterOf = (packet: ShareablePacket): PosterData => ({
  title: packet.wishing || $st('red_packet_wish'),
  coin: packet.coin,
  ...(packet.totalAmount !== undefined && {
    main: {
      label: $st('red_packet_poster_label'),
      value: $num(packet.totalAmount, { coin: packet.coin }),
      tone: 'plain',
    },
  }),
  rows: [
    { title: $st('red_packet_code'), value: packet.token },
    // The amount is the total, of which each user gets a share.
    ...(packet.totalCount === undefined
      ? []
      : [{ title: $st('red_packet_count'), value: $num(packet.totalCount) }]),
  ],
  link: linkOf(packet),
  scanText: $st('red_packet_poster_scan'),
  text: messageOf(packet),
  // `showPnl` stands for all amounts. That of a gift isn't private, so it is shown by default.
  setting: { showProfile: true, showPnl: true },
});

/** Options for sharing a packet. */
export const shareOptions = [
  {
    key: 'picture',
    title: 'red_packet_share_picture',
    icon: ImagePlus,
    share: (packet: ShareablePacket) => openPoster(posterOf(packet)),
  },
  {
    key: 'link',
    title: 'red_packet_share_link',
    icon: Link,
    share: (packet: ShareablePacket) => void shareOrCopy(messageOf(packet)),
  },
  {
    key: 'copy',
    title: 'red_packet_copy_link',
    icon: Copy,
    share: (packet: ShareablePacket) => copyText(linkOf(packet)),
  },
] as const;

export const sharePacket = (packet: ShareablePacket) =>
  showActions(
    $st('common_share'),
    shareOptions.map(({ key, title, icon, share }) => ({
      key,
      icon,
      title: $st(title),
      run: () => share(packet),
    })),
  );
