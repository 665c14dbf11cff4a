import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import type { BotReference } from '@/bot/published/publishedBot';

/**
 * Opens the form to copy a published bot. For guests, the sign-in page opens on top of it. The timeout gives both pages an entry
 * of their own in the browser's history: with a shared one, the back button would skip a page.
 */
export const copyBot = ({ id, type }: BotReference) => {
  navigate('CopyBotPage', { hmOrderId: id, hmOrderType: type });
  if (!accountInfo.read().userId) setTimeout(GotoSignInOrSignUpPage);
};
