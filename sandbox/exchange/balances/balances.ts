// Simulates the overview of a user's balances.

import { cardBalancesOf, cardGroupsOf } from '../../card/cardBalances';
import { coinNames } from '../../market/catalogue/coinNames';
import { isMeme } from '../../market/coins';
import { usdPriceOf } from '../core';
import { divide, formatMoney, type Money, money, multiply, sumOf } from '../money';
import { pageOf } from '../pages';
import { type BalanceSources, botsOf, futuresBalancesOf, worthOf } from './balanceValues';
import { type CoinBalance, mergeByCoin } from './coinBalances';
import { titleIn } from './groupTitles';
import { spotRowsOf } from './spotRows';

/** Row of a coin in bots, on cards or in the futures account. */
const toBalanceRow = ({ coin, amount, gain }: CoinBalance) => ({
  coin,
  assets: formatMoney(amount > 0n ? amount : 0n),
  debts: formatMoney(amount < 0n ? amount : 0n),
  unrealized_pnl: formatMoney(gain),
});

/** Prices of the given coins, and always of BTC and USDT, in which totals are shown. */
export const pricesOf = (sources: BalanceSources, coins: Iterable<string>) => {
  const { market, events } = sources;
  const bitcoin = usdPriceOf(sources, 'BTC');
  const changeOf = (coin: string) => {
    const pair = market.find(`${coin}/USDT`);
    return pair ? market.ticker(pair, events.now()).change : 0;
  };
  return Object.fromEntries(
    [...new Set(['BTC', 'USDT', ...coins])].map((coin) => [
      coin,
      {
        full_name: coinNames.get(coin) ?? coin,
        price_in_usd: formatMoney(usdPriceOf(sources, coin)),
        price_in_btc: formatMoney(divide(usdPriceOf(sources, coin), bitcoin)),
        change_24h_in_usd: String(changeOf(coin)),
        change_24h_in_btc: ((1 + changeOf(coin)) / (1 + changeOf('BTC')) - 1).toFixed(6),
      },
    ]),
  );
};

interface Group {
  type: string;
  /** In English. `groupTitles.ts` has the translations. */
  title: string;
  rows: { row: object; value: Money }[];
}

/** One page of a group's rows. The count and the total cover all pages. */
const toPage = ({ type, title, rows }: Group, page: Parameters<typeof pageOf>[1] = {}) => {
  const { results, next_page_token } = pageOf(rows, page);
  return {
    type,
    title,
    list: results.map(({ row }) => row),
    has_more: next_page_token !== null,
    next_page_token: next_page_token ?? '',
    count: rows.length,
    total_in_usdt: formatMoney(sumOf(rows, ({ value }) => value)),
  };
};

/** Titles by the groups of `botsOf`, which also returns earn products. */
const titles = { trading_bot: 'Trading bots', copy_trade: 'Copied bots', lending: 'Earn' };

/** The user's balances by group. The spot group is always included, others only if they have rows. */
const groupsOf = (sources: BalanceSources, userId: string, language: string) => {
  const spot = spotRowsOf(sources.ledger, userId).map((row) => ({
    row,
    value: multiply(usdPriceOf(sources, row.coin), money(row.assets)),
  }));
  // Newest first.
  const bots = botsOf(sources, userId)
    .filter(({ isLent }) => !isLent)
    .toReversed();
  const cards = cardGroupsOf(sources.ledger, userId);
  const groups: Group[] = [
    { type: 'spot', title: 'Spot', rows: spot.filter(({ row }) => !isMeme(row)) },
    { type: 'snar_low', title: 'Meme coins', rows: spot.filter(({ row }) => isMeme(row)) },
    ...cards.map(({ type, title, coins: cardCoins }) => ({
      type,
      title,
      rows: cardCoins.map(({ row, amount }) => ({
        row,
        value: multiply(usdPriceOf(sources, row.coin), amount),
      })),
    })),
    ...Object.entries(titles).map(([type, title]) => ({
      type,
      title,
      rows: bots.filter(({ group }) => group === type),
    })),
  ];
  const futures = futuresBalancesOf(sources, userId);
  const position: Group = {
    type: 'position',
    title: 'Futures',
    rows: futures.map((balance) => ({ row: toBalanceRow(balance), value: worthOf(sources, [balance]) })),
  };
  const coins = [
    ...spot.map(({ row }) => row.coin),
    ...bots.flatMap(({ held }) => held.map(({ coin }) => coin)),
    ...cards.flatMap(({ coins: cardCoins }) => cardCoins.map(({ row }) => row.coin)),
    ...futures.map(({ coin }) => coin),
  ];
  const named = (group: Group) => ({ ...group, title: titleIn(language, group) });
  return {
    groups: groups.filter(({ type, rows }) => type === 'spot' || rows.length).map(named),
    position: named(position),
    coins,
  };
};

const totalOf = (includedGroups: Group[]) =>
  sumOf(
    includedGroups.flatMap(({ rows }) => rows),
    ({ value }) => value,
  );

/** The backend services that contribute to the total balance. */
export const balanceParts = ['bot_account', 'trader_account'] as const;
export type BalancePart = (typeof balanceParts)[number];

/**
 * Value of all balances of a user: spot coins, bots, cards and the futures account. Without the parts in `late`, which
 * simulate services that don't respond in time.
 */
export const fullBalancesOf = (
  sources: BalanceSources,
  userId: string,
  late: readonly BalancePart[] = [],
  language = 'en',
) => {
  const { groups: allGroups, position, coins } = groupsOf(sources, userId, language);
  const groups = late.includes('bot_account') ? [] : allGroups;
  const futures = late.includes('trader_account') ? [] : [position];
  const total = totalOf([...groups, ...futures]);
  return {
    total_in_usdt: formatMoney(total),
    total_in_btc: formatMoney(divide(total, usdPriceOf(sources, 'BTC'))),
    // Parts that are missing in the response.
    circuit_breaker_tag: late,
    prices: pricesOf(sources, coins),
    // Despite its name, it also contains the spot account, cards and earn products.
    bot_account: {
      total_in_usdt: formatMoney(totalOf(groups)),
      // The spot group is not paged, as each message of the stream also contains all spot coins.
      detail: groups.map((group) =>
        group.type === 'spot'
          ? { ...toPage(group, { limit: Infinity }), timestamp: sources.stamp() }
          : toPage(group),
      ),
    },
    trader_account: {
      total_in_usdt: formatMoney(totalOf(futures)),
      detail: futures.map((group) => toPage(group, { limit: Infinity })),
    },
    // The app doesn't read this list.
    extract_balances: [],
  };
};

/** Another page of a group; empty if the user has nothing of this type. */
export const balanceGroupOf = (
  sources: BalanceSources,
  userId: string,
  { type = '', page_token = '0', app_lang = 'en' }: Record<string, string>,
) => {
  const { groups, position } = groupsOf(sources, userId, app_lang);
  const group = [...groups, position].find((candidate) => candidate.type === type);
  return toPage(group ?? { type, title: '', rows: [] }, { page_token });
};

/** All balances of an account with one row for each coin, wherever the coins are. */
export const balancesByCoinOf = (sources: BalanceSources, userId: string) => {
  const spot = spotRowsOf(sources.ledger, userId);
  const botAndCardBalances = mergeByCoin([
    ...botsOf(sources, userId).flatMap(({ held }) => held),
    ...cardBalancesOf(sources.ledger, userId),
  ]);
  const spotRows = new Map(spot.map((row) => [row.coin, row]));
  const botAndCardRows = new Map(botAndCardBalances.map((balance) => [balance.coin, balance]));
  const emptyBalance = { amount: 0n, gain: 0n };
  const all = [...new Set([...spotRows.keys(), ...botAndCardRows.keys()])].map((coin) => {
    const { amount, gain } = botAndCardRows.get(coin) ?? emptyBalance;
    const row = spotRows.get(coin);
    return {
      balance: { coin, amount: money(row?.assets ?? 0) + amount, gain },
      free: row?.free ?? '0',
    };
  });
  const futures = futuresBalancesOf(sources, userId);
  const toSection = (title: string, balances: CoinBalance[]) => ({
    title,
    total_in_usdt: formatMoney(worthOf(sources, balances)),
  });
  return {
    prices: pricesOf(
      sources,
      [...all.map(({ balance }) => balance), ...futures].map(({ coin }) => coin),
    ),
    bot_account: {
      detail: [
        {
          ...toSection(
            'Spot, bots and cards',
            all.map(({ balance }) => balance),
          ),
          list: all.map(({ balance, free }) => ({
            ...toBalanceRow(balance),
            free,
            // Coins in bots and on cards count as frozen.
            frozen: formatMoney(balance.amount - money(free)),
          })),
        },
      ],
    },
    trader_account: {
      // The server names the rows of this account `balances`, not `list`.
      detail: [{ ...toSection('Futures', futures), balances: futures.map(toBalanceRow) }],
    },
  };
};
