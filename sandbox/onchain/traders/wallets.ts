import { allAccounts } from '../../account/accounts';
import { moneyToNumber } from '../../exchange/money';
import { launchedAt, longTermHolderAt, supplyOf } from '../market/supply';
import { type ChainToken, eth, priceOfToken } from '../tokens';
import type { ChainContext } from '../view';
import { type Account, type Activity, calculateAccount } from './activity';
import { traderAt } from './traders';

/** Public transactions of a user's wallet, the oldest first. */
const ownActivities = ({ exchange, market }: ChainContext, userId: string): Activity[] =>
  exchange.onchain
    .historyOf(userId)
    .toReversed()
    .flatMap(({ id, hash = '', wallet, chainAction, status, time }) => {
      const createActivity = (type: Activity['type'], token: ChainToken, amount: bigint): Activity => ({
        id: `${id}-${type}`,
        hash,
        wallet,
        type,
        token,
        amount: moneyToNumber(amount),
        price: priceOfToken(market, token, time),
        time,
      });
      if (status !== 'success' || chainAction.type === 'approve') return [];
      if (chainAction.type === 'transfer_in')
        return [createActivity('transferIn', chainAction.token, chainAction.amount)];
      if (chainAction.type === 'transfer_out')
        return [createActivity('transferOut', chainAction.token, chainAction.amount)];
      // Swaps from ETH are purchases, swaps to ETH are sales.
      return [
        ...(chainAction.token === eth ? [] : [createActivity('sell', chainAction.token, chainAction.amount)]),
        ...(chainAction.bought === eth
          ? []
          : [createActivity('buy', chainAction.bought, chainAction.result ?? 0n)]),
      ];
    });

const ownerOf = ({ world, exchange }: ChainContext, wallet: string) =>
  allAccounts(world).find(({ userId }) => exchange.onchain.walletOf(userId) === wallet);

/** Activities and positions of any wallet: a trader, a user, a long-term holder, or an unknown one. */
export const accountAt = (view: ChainContext, address: string): Account => {
  const wallet = address.toLowerCase();
  const traderAccount = view.book.accountOf(wallet);
  if (traderAccount) return traderAccount;
  const owner = ownerOf(view, wallet);
  if (owner) return calculateAccount(ownActivities(view, owner.userId));
  const longTermHolder = longTermHolderAt(wallet);
  if (!longTermHolder) return calculateAccount([]);
  const { token, share } = longTermHolder;
  const id = `${wallet}-0`;
  const amount = Math.floor(supplyOf(view.market, token) * share);
  const time = launchedAt(view.world, token);
  return calculateAccount([{ id, hash: '', wallet, type: 'transferIn', token, amount, time }]);
};

/** Balance of a wallet in ETH. */
export const ethOf = (view: ChainContext, address: string): number => {
  const wallet = address.toLowerCase();
  const owner = ownerOf(view, wallet);
  if (owner) return moneyToNumber(view.exchange.onchain.balanceOf(owner.userId, eth));
  // For fees, traders have one ETH per 8,000 dollars of their usual investment.
  const stake = traderAt(wallet)?.stake ?? 0;
  return stake / 8000 + (accountAt(view, wallet).positions.get(eth)?.held ?? 0);
};
