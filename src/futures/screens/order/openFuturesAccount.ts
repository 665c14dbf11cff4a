import { firstValueFrom } from 'rxjs';
import { AccountManager } from '@/account/manager/AccountManager';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { registerManualAccount } from '../../account/openAccount';

/** Opens the futures account of whoever is signed in, and makes it ready for orders. */
export const openFuturesAccount = async () => {
  const end = await registerManualAccount();
  if (end.end !== 'accepted') return;
  const { tradeDependency } = getTradeDependencyInstance();
  // The tokens at hand know nothing of the new account.
  if (!tradeDependency) return;
  const held = await firstValueFrom(tradeDependency.getTradingToken(), { defaultValue: undefined });
  if (held) tradeDependency.renewTradingToken?.(held);
  AccountManager.shared.refreshUserInfo();
};
