import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import type { Named } from '@/bot/published/publishedBot';

/**
 * Opens the page on which a published bot is copied. Guests sign in first, and find it behind that. Browsers remember only
 * one page a step: opened at once, the two would take the place of the page that the guest comes from.
 */
export const copyBot = ({ id, type }: Named) => {
  navigate('CopyBotPage', { hmOrderId: id, hmOrderType: type });
  if (!accountInfo.read().userId) setTimeout(GotoSignInOrSignUpPage);
};
