import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { buildVelkorLink } from '@/network/edition/buildVelkorLink';
import { shareText } from '@/platform/shareText';
import { hosts } from '@/trade_api/requests';
import { WalletReportUtils } from '../reports';

const SHARE_HASH_TAGS = '#Trelm #Velkor';

/** A link that opens a page of the wallet. Whoever signs up by it was invited by the user. */
export const walletLink = (page: string, payload: Readonly<Record<string, string>>): string =>
  buildVelkorLink({
    origin: process.env.EXPO_PUBLIC_LINK_HOST ?? hosts().webHost,
    url: hosts().webHost,
    page,
    referral: accountInfo.read().referralCode,
    ...payload,
  });

interface Shared {
  /** Where the user was. */
  scene: string;
  title: string;
  link: string;
}

let isSharing = false;

/** Hands a page of the wallet to the phone's other apps. */
export const shareWallet = async ({ scene, title, link }: Shared): Promise<void> => {
  if (isSharing) return;
  isSharing = true;
  WalletReportUtils.reportShareLinkButton(scene);
  try {
    const { isCopied } = await shareText(`${title} ${SHARE_HASH_TAGS}\n${link}`);
    if (isCopied) toast($st('onchain_link_copied'));
  } catch {
    // Whoever changes their mind needs no message.
  }
  isSharing = false;
};
