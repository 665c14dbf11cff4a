import { firstValueFrom, timer } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { buildVelkorLink } from '@/network/edition/buildVelkorLink';
import { hosts } from '@/network/request/requests';
import { WalletReportUtils } from '@/onchain/reports';

/** Appended to the title, which ends with a space or line break. */
export const SHARE_HASH_TAGS = '#Trelm #Velkor';

/** Page from which something was shared, as reported to analytics. */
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

/**
 * Link to a page of the wallet, with the user's referral code. `payload` contains the page's parameters and other fields of the
 * link, such as `minVersion`.
 */
export const walletLink = (page: string, payload: Readonly<Record<string, string | object>>): string =>
  buildVelkorLink({
    // Links to `origin` open the app; `url` is opened if it isn't installed.
    origin: process.env.EXPO_PUBLIC_LINK_HOST ?? hosts().webHost,
    url: hosts().webHost,
    page,
    referral: accountInfo.read().referralCode,
    ...payload,
  });

interface SharedPage {
  title: string;
  link: string;
}

/** Text with title and link. */
export const shareMessage = ({ title, link }: SharedPage): string => `${title}${SHARE_HASH_TAGS}\n${link}`;

/** Milliseconds in which further taps are ignored. */
const ignoreTime = 500;

let isSharing = false;

/** Shares a page of the wallet with other apps. */
export const shareWallet = async ({
  scene,
  ...shared
}: SharedPage & { scene: ShareDetailFromScene }): Promise<void> => {
  if (isSharing) return;
  isSharing = true;
  WalletReportUtils.reportShareLinkButton(scene);
  const ignoreTimeEnd = firstValueFrom(timer(ignoreTime));
  await shareOrCopy(shareMessage(shared));
  await ignoreTimeEnd;
  isSharing = false;
};
