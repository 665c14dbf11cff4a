import { firstValueFrom, type Observable } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { change } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import { isTotalStillAcceptable } from '@/change/priceMoves';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { PricesUnavailableError, withPriceTimeout } from '@/change/requireLivePrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { getSessionNumber } from '@/network/user/userChange';
import { RefreshBalancesFull, RefreshBalancesFullObservable } from '@/wallet/balances/fullBalance';
import { coinsOf, type PairMap } from './coinsToSell';
import { coinLockKey, saleLockKey } from './saleLocks';
import type { Sold } from './saleOrders';
import { MoveUSSellCoin } from './sellCoin';

interface Sale {
  coin: string;
  amount: string;
  /** In US dollars, as displayed to the user. */
  worth: string;
}

/** Throws if the coins have lost value, or are no longer there. */
const checkWorth = async (sales: readonly Sale[]) => {
  const latestBalances = withPriceTimeout(RefreshBalancesFullObservable(localeData.read().locale));
  const coins = coinsOf(await firstValueFrom(latestBalances));
  // Coins that are no longer there are left out, which lowers the latest total.
  const held = sales.flatMap((sale) => coins.find(({ coin }) => coin === sale.coin) ?? []);
  const latest = held.map(({ worth }) => {
    if (worth === undefined) throw new PricesUnavailableError();
    return worth;
  });
  const displayedTotal = SafeDecimal.sum(0, ...sales.map(({ worth }) => worth));
  if (!isTotalStillAcceptable(latest, displayedTotal)) throw new OutdatedError();
};

export interface SaleResult {
  coin: string;
  saleOutcome: ChangeOutcome<Sold>;
}

/**
 * Sells coins that the edition for the United States doesn't support, one after the other, after a single confirmation. Each sale
 * is a change of its own, so that a failure doesn't affect the others, and each lost response is resolved separately.
 */
export const sellCoins = (
  sales: readonly Sale[],
  pairs: PairMap,
  confirm: Observable<boolean>,
  notify: (outcome: ChangeOutcome<SaleResult[]>) => void,
) => {
  const session = getSessionNumber();
  return change({
    lockKey: saleLockKey,
    kind: 'wallet.sell',
    choice: sales,
    precondition: noPrecondition('each coin is sold by a change of its own'),
    steps: async (chosen, { askUser, check }) => {
      await askUser(confirm);
      await check(() => checkWorth(chosen));
      const results: SaleResult[] = [];
      for (const sale of chosen) {
        // Another user may have signed in. The remaining coins then have no result.
        if (session !== getSessionNumber()) break;
        const outcome = await change({
          lockKey: coinLockKey(sale.coin),
          kind: 'wallet.sell',
          choice: sale,
          precondition: noPrecondition('sells the amount that was shown; `checkWorth` compares its value'),
          // The value changes with the price, so it doesn't identify the sale.
          dedupeBy: ({ coin, amount }) => [coin, amount],
          steps: async (one, tools) => {
            // The price may have changed while the previous coins were sold.
            await tools.check(() => checkWorth([one]));
            return MoveUSSellCoin(one, pairs, tools);
          },
          // The outcomes of all sales are reported together.
          onOutcome: () => {},
        });
        results.push({ coin: sale.coin, saleOutcome: outcome });
      }
      RefreshBalancesFull();
      void queries.refresh(['spotOrders']);
      return results;
    },
    onOutcome: notify,
  });
};
