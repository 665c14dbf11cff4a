import { EMPTY } from 'rxjs';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { AccountTradeType } from '@/wallet/balances/AssetAPILib';
import { changeFutures, FutureAccountType } from './requests';

/** Opens the user's futures account. New tokens are needed before it can be used. */
export const registerManualAccount = (tell: (end: End) => void = tellEnd()) =>
  change({
    thing: 'futures/account',
    what: 'open',
    choice: FutureAccountType,
    steps: (_account, { send }) =>
      send(
        // There is no token of the futures account yet.
        (once) => changeFutures('/account/open', {}, { accountType: AccountTradeType.bot, once }),
        () => EMPTY,
      ),
    tell,
  });
