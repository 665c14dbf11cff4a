import { getHostConfig } from '@/network/host/HostConfigManager';
import { ObservableUtils } from '@/network/request/ObservableUtils';
import type { AccountType } from '../../../client/AccountType';

/** Asks support to take an address off the account, with a photo that shows who asks. */
export const requestUnbinding = (accountType: AccountType, photo: string) =>
  ObservableUtils.postV2<unknown>(
    `${getHostConfig().accountServiceHost}/user/kyc_unbind_apply`,
    { account_type: accountType, photo },
    {},
    true,
  );
