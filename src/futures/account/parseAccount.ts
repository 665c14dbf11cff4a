import { replaceEqualDeep } from '@tanstack/react-query';
import { TraderAccountRiskState } from '@/futures/terms/funds';
import {
  type Data,
  enumWithDefault,
  toOptionalId,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import { OrderPositionMode } from '@/order/terms';
import { parseIfChanged, rawRecords, toBalance, toPosition, toRisk } from './accountRecords';
import { type CustomAsset, type FuturesBalance, type FuturesPosition, isVirtualSymbol } from './customAsset';
import { mergePositions } from './mergePositions';
import { reuseIfEqual, reuseListIfEqual } from './reuseIfEqual';

// The user's futures account: its positions, balances and risk. A response contains the whole account. Between responses, the
// server pushes changed records, possibly several times a second. Unchanged parts keep their objects, so that only the views of
// changed positions update.

/** Returns maps of the positions by pair and by id. Unchanged lists of `last` are reused. */
const indexPositions = (allPositions: FuturesPosition[], last?: CustomAsset) => {
  const positionMap: CustomAsset['positionMap'] = {};
  const positionIdMap: CustomAsset['positionIdMap'] = {};
  for (const position of allPositions) {
    (positionMap[position.symbol] ??= []).push(position);
    positionIdMap[position.position_id] = position;
  }
  if (last)
    for (const symbol in positionMap)
      positionMap[symbol] = reuseListIfEqual(last.positionMap[symbol], positionMap[symbol] ?? []);
  return { positionMap, positionIdMap };
};

const { read: readMode } = enumWithDefault(OrderPositionMode, 'BUYSELL');
const { read: readRiskState } = enumWithDefault(TraderAccountRiskState, 'TRADING');

interface ReceivedAccount {
  allPositions: FuturesPosition[];
  balances: FuturesBalance[];
  /** The response or push that contained them. */
  response: Data;
}

/** Creates the account from its parsed records. Values that the response or push omits are taken from `last`. */
const accountWith = (
  { allPositions, balances: received, response }: ReceivedAccount,
  last?: CustomAsset,
): CustomAsset => {
  // Virtual positions are those in the demo currency. They have their own list, as some views leave them out.
  const positions = reuseListIfEqual(
    last?.positions,
    allPositions.filter(({ symbol }) => !isVirtualSymbol(symbol)),
  );
  const virtualPositions = reuseListIfEqual(
    last?.virtualPositions,
    allPositions.filter(({ symbol }) => isVirtualSymbol(symbol)),
  );
  const arePositionsUnchanged = positions === last?.positions && virtualPositions === last.virtualPositions;
  const { positionMap, positionIdMap } = arePositionsUnchanged ? last : indexPositions(allPositions, last);
  const balances = reuseListIfEqual(last?.balances, received);
  const quoteRisks = Array.isArray(response.quote_risks)
    ? replaceEqualDeep(last?.quoteRisks, toRecordList(response.quote_risks).map(toRisk))
    : (last?.quoteRisks ?? []);
  return reuseIfEqual(last, {
    positions,
    virtualPositions,
    balances,
    // Includes null, which some servers send instead of an empty list.
    areBalancesKnown: response.balances !== undefined || last?.areBalancesKnown === true,
    positionMap,
    positionIdMap,
    balanceMap:
      balances === last?.balances
        ? last.balanceMap
        : Object.fromEntries(balances.map((balance) => [balance.coin, balance])),
    positionMode: readMode(response.position_mode ?? last?.positionMode),
    assets_margin_mode: quoteRisks[0]?.assets_margin_mode ?? 'SINGLE',
    quoteRisks,
    riskState: readRiskState(response.risk_state ?? last?.riskState),
    hasPositions: allPositions.length > 0,
  });
};

const balanceOf = ({ coin }: Data, last?: CustomAsset) => last?.balanceMap[toOptionalId(coin) ?? ''];

/** Converts a response to an account, reusing unchanged objects of `last`. */
export const toCustomAsset = (response: unknown, last?: CustomAsset): CustomAsset => {
  const account = toRecordOrEmpty(response);
  const allPositions = toRecordList(account.positions).map((row) =>
    parseIfChanged(row, last?.positionIdMap[toOptionalId(row.position_id) ?? ''], toPosition),
  );
  const balances = Array.isArray(account.balances)
    ? toRecordList(account.balances).map((row) => parseIfChanged(row, balanceOf(row, last), toBalance))
    : (last?.balances ?? []);
  return accountWith({ allPositions, balances, response: account }, last);
};

/** Merges a push, which contains changed records only. */
export const mergeAccountPush = (push: Data, last: CustomAsset): CustomAsset => {
  const balancesByCoin = new Map(last.balances.map((balance) => [balance.coin, balance]));
  for (const row of toRecordList(push.balances)) {
    const known = balanceOf(row, last);
    // Changed records can omit unchanged fields. These are taken from the server's data for the last balance (`rawRecords`).
    const balance = parseIfChanged(mergeUpdate(known && rawRecords.get(known), row), known, toBalance);
    balancesByCoin.set(balance.coin, balance);
  }
  const allPositions = mergePositions(toRecordList(push.positions), last);
  return accountWith({ allPositions, balances: [...balancesByCoin.values()], response: push }, last);
};
