import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import type { BotReference } from '@/bot/published/publishedBot';

/**
 * Opens the form to copy a published bot. For guests, the sign-in page opens on top of it. The timeout gives browsers a separate
 * history entry for each page: otherwise, the back button would skip the original one.
 */
export const copyBot = ({ id, type }: BotReference) => {
  navigate('CopyBotPage', { hmOrderId: id, hmOrderType: type });
  if (!accountInfo.read().userId) setTimeout(GotoSignInOrSignUpPage);
};
