/*
 * Offers three ways to share an invitation code: as a picture, as the usual link, or as a link for
 * fast registration. Both links go through `shareOrCopy`, and the picture has its own function.
 */
import Image from 'lucide-react-native/icons/image';
import Link from 'lucide-react-native/icons/link';
import Zap from 'lucide-react-native/icons/zap';
import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import { showActions } from '@/component/sheet/showActions';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { shareInvitation } from '@/rewards/referrals/shareInvitation';
import { getFastReferralLink, inviteLink } from '@/share/links';

/** Opens the options for sharing an invitation. */
export const shareLink = (code: string) =>
  showActions($st('rebate_link_share'), [
    {
      key: 'picture',
      title: $st('rebate_share_picture'),
      icon: Image,
      run: () => shareInvitation(code),
    },
    {
      key: 'link',
      title: $st('rebate_share_link'),
      icon: Link,
      run: () => void shareOrCopy(inviteLink(code)),
    },
    {
      // Opens the site for fast registration instead of the usual sign-up page.
      key: 'fast',
      title: $st('rebate_share_fast'),
      icon: Zap,
      // The locale is read when the option is chosen, not when the menu opens. `void` drops the
      // promise, so `run` returns nothing here.
      run: () => void shareOrCopy(getFastReferralLink(localeData.read().locale, code)),
    },
  ]);
