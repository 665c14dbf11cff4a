// Finds the activities of simulated on-chain wallets.

import { allAccounts } from '../../account/accounts';
import { moneyToNumber } from '../../exchange/money';
import { launchedAt, longTermHolderAt, supplyOf } from '../market/supply';
import { averageCostOf } from '../money/flows';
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
      /** `exchanged`: what was paid or received for the token. Without it, as for transfers, the price is the market price. */
      const createActivity = (
        type: Activity['type'],
        token: ChainToken,
        amount: bigint,
        exchanged = { token, amount },
      ): Activity => {
        const exchangedPrice = priceOfToken(market, exchanged.token, time);
        const hasTradePrice = exchangedPrice !== undefined && amount !== 0n;
        return {
          id: `${id}-${type}`,
          hash,
          wallet,
          type,
          token,
          amount: moneyToNumber(amount),
          // The price that the user actually paid or received, including taxes and price impact.
          price: hasTradePrice
            ? (exchangedPrice * moneyToNumber(exchanged.amount)) / moneyToNumber(amount)
            : exchangedPrice,
          time,
        };
      };
      if (status !== 'success' || chainAction.type === 'approve') return [];
      if (chainAction.type === 'transfer_in')
        return [createActivity('transferIn', chainAction.token, chainAction.amount)];
      if (chainAction.type === 'transfer_out')
        return [createActivity('transferOut', chainAction.token, chainAction.amount)];
      // Swaps from ETH are purchases, swaps to ETH are sales.
      const sold = { token: chainAction.token, amount: chainAction.amount };
      const bought = { token: chainAction.bought, amount: chainAction.result ?? 0n };
      return [
        ...(sold.token === eth ? [] : [createActivity('sell', sold.token, sold.amount, bought)]),
        ...(bought.token === eth ? [] : [createActivity('buy', bought.token, bought.amount, sold)]),
      ];
    });

/**
 * Swaps and network fees change a user's ETH, though they aren't trades of it. So the position has the actual balance, at its average
 * purchase price.
 */
const ownAccount = (view: ChainContext, userId: string): Account => {
  const { onchain, market } = view.exchange;
  const account = calculateAccount(ownActivities(view, userId));
  const position = account.positions.get(eth);
  if (position) {
    const held = moneyToNumber(onchain.balanceOf(userId, eth));
    const cost = held * averageCostOf(market, onchain.flowsOf(userId), eth);
    account.positions.set(eth, { ...position, held, cost, paid: cost });
  }
  return account;
};

const ownerOf = ({ world, exchange }: ChainContext, wallet: string) =>
  allAccounts(world).find(({ userId }) => exchange.onchain.walletOf(userId) === wallet);

/** Activities and positions of any wallet: a trader, a user, a long-term holder, or an unknown one. */
export const accountAt = (view: ChainContext, address: string): Account => {
  const wallet = address.toLowerCase();
  const traderAccount = view.book.accountOf(wallet);
  if (traderAccount) return traderAccount;
  const owner = ownerOf(view, wallet);
  if (owner) return ownAccount(view, owner.userId);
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
