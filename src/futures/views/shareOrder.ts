import { accountInfo } from '@/account/state/accountInfo';
import { $st } from '@/base/texts/translate';
import { showErrorToast, toast } from '@/component/toast/toast';
import { shareText } from '@/platform/shareText';
import { copyOrderParams } from '../order/shareOrder';

/** Lets others follow an order, by the apps of the user's phone. */
export const shareOrder = async (order: Parameters<typeof copyOrderParams>[0]) => {
  try {
    const { isCopied } = await shareText(copyOrderParams(order, accountInfo.read().referralCode));
    if (isCopied) toast($st('futures_share_copied'));
  } catch (error) {
    showErrorToast(error);
  }
};
