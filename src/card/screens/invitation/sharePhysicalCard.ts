import { accountInfo } from '@/account/state/accountInfo';
import { DataReportTool } from '@/base/report/DataReportTool';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { shareText } from '@/platform/otherApps/shareText';

/** Shares an invitation to order a physical card. Browsers that can't share texts copy it. */
export const sharePhysicalCard = async (link: string): Promise<void> => {
  const { userId } = accountInfo.read();
  if (userId) DataReportTool.report('pay_card_physical_share', { userId });
  try {
    const { isCopied } = await shareText(`${$st('pay_card_physical_invited_meta_title')}${link}`);
    if (isCopied) toast($st('copy_success'));
  } catch {
    toast($st('card_invite_share_failed'));
  }
};
