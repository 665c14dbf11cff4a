import { map } from 'rxjs';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { named } from '@/network/named';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { isRecord } from '@/network/values';

/** The kinds of balance that a user has. */
export const MyWalletBalanceTypeName = named(
  'all',
  'spot',
  'future',
  'fund',
  'financialAccount',
  'tradeAccount',
);
export type MyWalletBalanceTypeName = keyof typeof MyWalletBalanceTypeName;

export interface HeldBalance {
  kind: Exclude<MyWalletBalanceTypeName, 'all'>;
  /** In USDT. */
  value: string;
}

const { all: _all, ...kinds } = MyWalletBalanceTypeName;

/** What an account still holds, kind by kind. An amount that can't be read is an error: it may be money. */
export const readHeldBalances = (reply: unknown): HeldBalance[] => {
  const balances = isRecord(reply) ? reply.balances : undefined;
  if (!isRecord(balances)) throw new Error('The balances of the account are missing');
  return Object.values(kinds).flatMap((kind) => {
    const amount = balances[kind] ?? 0;
    if (amount === '' || !Number.isFinite(Number(amount)))
      throw new Error(`The balance "${kind}" cannot be read`);
    const value = new SafeDecimal(String(amount));
    return value.isZero() ? [] : [{ kind, value: value.toFixed(2, SafeDecimal.ROUND_UP) }];
  });
};

/** What the user would lose with the account. */
export const queryHeldBalances = () =>
  Network.get<unknown>({
    url: `${getHostConfig().accountServiceHost}/account/held_balances`,
    authType: AuthType.Access,
  }).pipe(map(readHeldBalances));
