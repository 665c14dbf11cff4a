// Simulates the service for deposits and withdrawals.

import { type Account, accountWithUid, uidOf } from '../account/accounts';
import { consumeTransaction } from '../account/passedTransactions';
import { headPathOf } from '../account/profileServices';
import { RejectedRequestError } from '../account/RejectedRequestError';
import { ok } from '../core/envelope';
import type { Service, World } from '../core/service';
import { formatMoney } from '../exchange/money';
import { authenticatedRoute, type RequestContext } from '../exchange/services/authenticatedRoute';
import { type ChainCoin, chainCoinOf, chainCoins, chainCoinToWire } from './chainCoins';
import { sendFirstDeposit } from './firstDeposit';
import { depositAddressOf, walletRestrictionsOf } from './walletUsers';
import { addAddress, addressBookOf, deleteAddress, savedAddress } from './withdrawal/addressBook';
import { quotaOf, quotaRules } from './withdrawal/quotas';
import { checkBeneficiary, exchangeList, nameOf, saveName, thresholdOf } from './withdrawal/travelRule';
import { withdraw } from './withdrawal/withdraw';

/**
 * Maps the wallet's HTTP paths to handlers and registers them. One table holds the GET paths and
 * another the POST paths, and `register` wraps their handlers in `authenticatedRoute`, which
 * supplies the `RequestContext`. Handlers take the user, world and exchange from that context,
 * leave the rules to the modules for addresses, quotas, the travel rule and movements, and return
 * plain data. A request is refused by throwing `RejectedRequestError`. The coin lists and the
 * cancellation of a withdrawal are registered outside the tables.
 */
type Handler = (context: RequestContext) => unknown;

/** Finds a coin for which deposits are possible. */
const depositableCoinOf = (code: unknown): ChainCoin => {
  const entry = chainCoinOf(code);
  // An unknown code has to be ruled out first, as `canDeposit` can only be read from an entry that
  // exists. The two cases keep separate codes: -3002 for an unknown coin, -3003 for a closed one.
  if (!entry) throw new RejectedRequestError(-3002, 'TAPI_WALLET_PARAMETER_ERROR');
  if (!entry.canDeposit) throw new RejectedRequestError(-3003, 'TAPI_WALLET_DEPOSIT_CLOSED');
  return entry;
};

/** Public data of a user. */
const publicProfileOf = (world: World, { userId, nickname }: Account) => ({
  uid: uidOf(userId),
  nickname,
  head_path: headPathOf(world, userId),
});

/** Fields that mark payments of prizes. */
const prizePayer = { move_tag: 1, sub_account_id: 117_512_461 };

const readRoutes: Record<string, Handler> = {
  '/deposit_address/': ({ world, exchange, userId, query: { code } }) => {
    // Throws before `sendFirstDeposit` runs, so a rejected coin never triggers a deposit.
    const entry = depositableCoinOf(code);
    // Loading an address for the first time also triggers a deposit, so that new accounts have a balance.
    sendFirstDeposit(world, exchange, userId, entry);
    // One coin arrives in lower case, as the app must ignore the case.
    const currency = entry.coin === 'LTC' ? entry.code.toLowerCase() : entry.code;
    // Users of this coin are warned that their address has changed.
    return { ...depositAddressOf(entry, userId), currency, is_new: entry.coin === 'DOT' };
  },
  '/withdrawable/': ({ exchange, userId, query: { coin = '' } }) => ({
    amount: formatMoney(exchange.movements.withdrawableOf(userId, coin)),
  }),
  '/user_deposit_address/': ({ world, query: { code, uid } }) => {
    // An unknown user or coin gives an empty object instead of an error. The lookup doesn't check
    // `canDeposit`, so a coin that is closed for deposits still gets an answer here.
    const receiver = accountWithUid(world, uid);
    const entry = chainCoinOf(code);
    if (!receiver || !entry) return {};
    return { ...depositAddressOf(entry, receiver.userId), ...publicProfileOf(world, receiver) };
  },
  '/transactions/': ({ exchange, userId, query }) => {
    // Query values arrive as text, hence the `Number` calls below. The defaults leave the period
    // open on both sides, and both bounds are inclusive: 100 to 200 keeps movements at exactly 100
    // and 200. `code` can name a coin on one chain, such as "USDT_TRC20", or the coin on all its
    // chains, such as "USDT".
    const { code, tx_type, start_time = 0, end_time = Infinity } = query;
    // Movement types are lower case, so "WITHDRAW" has to become "withdraw" to match. Without a
    // type, the filter lets all movements pass.
    const type = tx_type?.toLowerCase();
    return {
      transactions: exchange.movements
        .of(userId)
        .filter((movement) => !type || movement.type === type)
        .filter(({ entry }) => !code || entry.code === code || entry.coin === code)
        .filter(({ time }) => time >= Number(start_time) && time <= Number(end_time))
        .map(exchange.movements.toWire),
    };
  },
  // Prizes that the user has received. In the journal, `why` is the type of an entry, and `of` the id of what it belongs to.
  '/move_records/': ({ exchange, userId, query }) =>
    exchange.ledger.journal
      .filter(
        ({ why, to, coin }) => why === 'prize' && to === `${userId}/spot` && (query.coin || coin) === coin,
      )
      .map(({ time, coin, amount, of }) => ({
        ...prizePayer,
        request_id: of,
        move_status: 'FINISHED',
        direction: 'IN',
        time,
        coin,
        amount: formatMoney(amount),
      })),

  '/quota_rules/': () => quotaRules,
  '/used_quota/': ({ world, exchange, userId }) => quotaOf(world, exchange, userId).wire,
  '/remain_quotas/': ({ world, exchange, userId }) => {
    // `walletRestrictionsOf` drops a restriction whose time has passed, so an expired one no
    // longer blocks the user here.
    const { isBanned, restriction } = walletRestrictionsOf(world, userId);
    // A ban can exist without a `restriction`; spreading `undefined` then gives empty details.
    // Otherwise the details carry the reason and the expiry.
    if (isBanned || restriction)
      throw new RejectedRequestError(4031400, 'withdrawals are not allowed', { ...restriction });
    return quotaOf(world, exchange, userId).wire;
  },

  '/address_book/': ({ world, userId }) => addressBookOf(world, userId),

  '/travel_rule/state/': ({ world, userId }) => ({
    enabled: walletRestrictionsOf(world, userId).hasTravelRule,
  }),
  '/travel_rule/threshold/': ({ exchange, query: { coin = 'USDT' } }) => thresholdOf(exchange, coin),
  '/travel_rule/name/': ({ world, userId }) => nameOf(world, userId),
  '/travel_rule/exchanges/': () => exchangeList,
};

/** Requires a verification, which `txn_id` identifies. `withdraw` checks its own, as it must match the amount and address. */
const withVerification =
  (change: Handler): Handler =>
  (context) => {
    // Runs before `change`, so a verification that is rejected here leaves the user's data
    // untouched.
    consumeTransaction(context.world, context.body.txn_id, context.account, 'withdraw');
    return change(context);
  };

/**
 * A path may occur in both tables, as `/travel_rule/name/` does: GET reads the name and POST saves
 * it.
 */
const changeRoutes: Record<string, Handler> = {
  '/withdraw/': withdraw,
  '/add_address/': withVerification(({ world, userId, body }) => addAddress(world, userId, body)),
  '/delete_address/': ({ world, userId, body }) => {
    deleteAddress(world, userId, body.address_id);
    return {};
  },
  '/modify_address_status/': withVerification(({ world, userId, body }) => {
    // This is the stored entry, not a copy, so the assignment below changes the address book
    // itself. An unknown id throws -3001.
    const address = savedAddress(world, userId, body.address_id);
    address.is_white = body.modify_status === true;
    return address;
  }),
  '/modify_user_whitelist_status/': withVerification(({ world, userId, body }) => {
    const book = addressBookOf(world, userId);
    // Only the boolean `true` turns the list on; any other value, even the text "true", turns it
    // off. While it is on, `withdraw` rejects addresses without `is_white`.
    book.is_white_list_on = body.modify_status === true;
    return book;
  }),
  '/travel_rule/name/': ({ world, exchange, userId, body }) => {
    // Throws for an invalid name, so deposits are released only once a valid one is stored.
    const name = saveName(world, userId, body);
    // Credits deposits that were waiting for the name.
    exchange.movements.release(userId);
    return name;
  },
  '/travel_rule/check/': ({ body }) => {
    // Returns nothing and throws on failure, so the empty object below means that the receiver
    // passed.
    checkBeneficiary(body);
    return {};
  },
};

const coins = () => ok(chainCoins.map(chainCoinToWire));

export const walletService: Service = {
  hosts: ['walletApiHost'],
  register: (app, world: World) => {
    // Both paths share one handler, which needs no user and therefore isn't wrapped in
    // `authenticatedRoute`.
    app.post('/get_coins', coins);
    app.post('/get_coins_v2', coins);
    for (const [path, handler] of Object.entries(readRoutes))
      app.get(path, authenticatedRoute(world, handler));
    for (const [path, handler] of Object.entries(changeRoutes))
      app.post(path, authenticatedRoute(world, handler));
    app.delete(
      '/withdraw/:id/',
      authenticatedRoute(world, ({ exchange, userId, params: { id = '' } }) =>
        exchange.movements.toWire(exchange.movements.cancel(userId, id)),
      ),
    );
  },
};
