import { firstValueFrom, timer } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { buildVelkorLink } from '@/network/edition/buildVelkorLink';
import { hosts } from '@/network/request/ask';
import { WalletReportUtils } from '@/onchain/reports';

/** Titles end where these may begin. */
export const SHARE_HASH_TAGS = '#Trelm #Velkor';

/** Where the user was when they shared something. */
export type ShareDetailFromScene =
  | 'personal'
  | 'history_detail'
  | 'my_wallet'
  | 'feed'
  | 'crypto_detail'
  | 'crypto_detail_holding'
  | 'wallet_detail'
  | 'view_trelm_wallet_pnl'
  | 'swap_success';

/** A link that opens a page of the wallet. Whoever signs up by it was invited by the user. */
export const walletLink = (page: string, payload: Readonly<Record<string, string | object>>): string =>
  buildVelkorLink({
    origin: process.env.EXPO_PUBLIC_LINK_HOST ?? hosts().webHost,
    url: hosts().webHost,
    page,
    referral: accountInfo.read().referralCode,
    ...payload,
  });

interface Shared {
  title: string;
  link: string;
}

/** The same in words. */
export const shareMessage = ({ title, link }: Shared): string => `${title}${SHARE_HASH_TAGS}\n${link}`;

/** Milliseconds in which further taps belong to the first one. */
const burst = 500;

let isSharing = false;

/** Hands a page of the wallet to the phone's other apps. */
export const shareWallet = async ({
  scene,
  ...shared
}: Shared & { scene: ShareDetailFromScene }): Promise<void> => {
  if (isSharing) return;
  isSharing = true;
  WalletReportUtils.reportShareLinkButton(scene);
  const over = firstValueFrom(timer(burst));
  await shareOrCopy(shareMessage(shared));
  await over;
  isSharing = false;
};
