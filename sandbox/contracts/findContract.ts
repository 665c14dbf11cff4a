// Finds the contract of a request.

import { account } from './account';
import { card } from './card';
import { community } from './community';
import { type Contract, type Contracts, unchecked } from './contract';
import { dual } from './dual';
import { earn } from './earn';
import { addFields, contentOf, optional } from './fields';
import { futures } from './futures';
import { home } from './home';
import { market } from './market';
import { newerBotRecords } from './newerBotRecords';
import { newerBots } from './newerBots';
import { olderBotRecords } from './olderBotRecords';
import { olderBots } from './olderBots';
import { onchain } from './onchain';
import { onchainMarket } from './onchainMarket';
import { oneClick } from './oneClick';
import { otherMarkets } from './otherMarkets';
import { published } from './published';
import { rebates } from './rebates';
import { rewards } from './rewards';
import { signals } from './signals';
import { spot } from './spot';
import { clientId, text } from './values';
import { wallet } from './wallet';

/** "{a|b}" matches one of these values, "{id}" any part of a path. */
const toPattern = (path: string) =>
  path
    .replaceAll('.', String.raw`\.`)
    .replace(/\{(.*?)\}/g, (_all, alternatives) =>
      alternatives.includes('|') ? `(?:${alternatives})` : '[^/]+',
    );

// Contracts for single bot types come before those for all types, as the first match applies.
const allContracts: Contracts = {
  ...rewards,
  ...futures,
  ...spot,
  ...oneClick,
  ...newerBots,
  ...newerBotRecords,
  ...olderBots,
  ...olderBotRecords,
  ...otherMarkets,
  ...market,
  ...dual,
  ...earn,
  ...wallet,
  ...community,
  ...published,
  ...signals,
  ...rebates,
  ...home,
  ...card,
  ...onchain,
  ...onchainMarket,
  ...account,
};

/** Ids that the app adds to changes of bots, to find them after a lost response. The real servers may not support them. */
const clientIds = { client_order_id: optional(clientId), unique_id: optional(clientId) };
const hasClientIds = (address: string) => /^(POST|PATCH) (TRADE_|tradingBotApiHost)/.test(address);
/** Query fields that the app can add to all requests. */
const commonFields = {
  client_id: optional(text),
  os: optional(text),
  version: optional(text),
  lang: optional(text),
};

/** Completes the declared fields of a request with those that don't depend on its path. */
const readRequest = (address: string, contract: Contract) => {
  const { query, body } = contract;
  if (contract === unchecked) return {};
  // A request with a body has no query fields by default. The query of all others isn't checked unless it is declared.
  const canHaveBody = /^(POST|PUT|PATCH) /.test(address);
  if (!query && !canHaveBody) return {};
  const ids = body && hasClientIds(address) ? clientIds : {};
  // A body that is a list can't contain the ids, so they are in the query.
  if (body && contentOf(body).kind === 'list')
    return { query: addFields(query ?? {}, { ...ids, ...commonFields }), body };
  return { query: addFields(query ?? {}, commonFields), body: body && addFields(body, ids) };
};

const contracts = Object.entries(allContracts).map(([address, contract]) => {
  const [path = '', channel = ''] = address.split('#');
  return {
    ...contract,
    ...readRequest(address, contract),
    pattern: new RegExp(`^${toPattern(path)}(#${toPattern(channel)})?$`),
    tokens: [contract.tokens ?? []].flat(),
  };
});
/** Returns the contract for an address such as "GET TRADE_HOST/orders/" or "SOCKET TRADE_ORDERS/stream#balance". */
export const findContract = (address: string) => contracts.find(({ pattern }) => pattern.test(address));

const hostOf = (address: string) => address.split(/[ /#]/)[1];
const hosts = new Set(Object.keys(allContracts).map(hostOf));
/** Whether the host has contracts. Its requests are rejected if they don't match one. */
export const hasContracts = (address: string) => hosts.has(hostOf(address));
