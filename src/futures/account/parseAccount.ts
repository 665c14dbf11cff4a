import { replaceEqualDeep } from '@tanstack/react-query';
import { TraderAccountRiskState } from '@/futures/terms/funds';
import {
  type Data,
  decimalTextField,
  defineRecord,
  enumValue,
  enumWithDefault,
  id,
  text,
  textWithDefault,
  time,
  toDecimalText,
  toNumberOrNaN,
  toOptionalId,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { AssetMarginMode, FutureOrderMarginType, OrderPositionMode } from '@/order/terms';
import {
  type FuturesPosition,
  wsPositionDerivedFields,
  type FuturesBalance,
  type QuoteRisk,
  type CustomAsset,
  isVirtualSymbol,
} from './customAsset';
import { reuseIfEqual, reuseListIfEqual } from './reuseIfEqual';

// The user's futures account: its positions, balances and risk. A response contains the whole account. Between responses, the
// server pushes changed records, possibly several times a second. Unchanged parts keep their objects, so that only the views of
// changed positions update.

// Fields are read from the same name in snake case, unless another one is given.
const toPosition: (row: Data) => FuturesPosition = defineRecord({
  position_id: id(),
  symbol: id(),
  position_side: enumValue(['LONG', 'SHORT']),
  isolated_mode: enumWithDefault(FutureOrderMarginType, 'ISOLATED'),
  leverage: decimalTextField(),
  created_time: time(),
  positionQuantity: decimalTextField('qty'),
  // Some servers send a negative price for short positions.
  avgPrice: {
    from: 'avg_price',
    read: (price: unknown) => new SafeDecimal(toDecimalText(price)).abs().toFixed(),
  },
  maint_margin: decimalTextField(),
  initialMargin: decimalTextField('init_margin'),
  // Margin of an isolated position, from which funding fees are paid, too.
  isolatedMargin: text(),
  positionValue: decimalTextField('value'),
  marginRate: decimalTextField(),
  unrealizedPnl: decimalTextField(),
  unrealizedPnlRate: decimalTextField(),
  realizedPnl: decimalTextField('realized_pnl'),
  // Some servers omit it if nothing has been liquidated.
  qty_liquidated: textWithDefault('0'),
  maint_price: text(),
});

const toBalance: (row: Data) => FuturesBalance = defineRecord({
  coin: id(),
  free: decimalTextField(),
  debts: decimalTextField(),
  unrealized_pnl: decimalTextField(),
  assets: decimalTextField(),
  available: decimalTextField(),
});

const toRisk: (row: Data) => QuoteRisk = defineRecord({
  assets_margin_mode: enumValue(AssetMarginMode),
  multi_maint_margin: decimalTextField(),
  multi_mode_equity: decimalTextField(),
});

/** Raw data of each record. Pushes are merged into it, as they may only contain changed fields. */
const rawRecords = new WeakMap<object, Data>();

/** Parses a record only if its raw data has changed. */
const parseIfChanged = <Parsed extends object>(
  row: Data,
  last: Parsed | undefined,
  read: (row: Data) => Parsed,
): Parsed => {
  const received = last && rawRecords.get(last);
  if (received && reuseIfEqual(received, row) === received) return last;
  const known = reuseIfEqual(last, read(row));
  rawRecords.set(known, row);
  return known;
};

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

/**
 * Values of a push that depend on the whole account, and would be outdated if they were merged with earlier ones. Undefined if the
 * push omits them.
 */
const derivedValuesIn = (push: Data) => {
  const pushed = toPosition(push);
  // `toPosition` reads missing fields as "NaN".
  return Object.fromEntries(
    wsPositionDerivedFields.map((name) => [
      name,
      Number.isNaN(Number(pushed[name])) ? undefined : pushed[name],
    ]),
  ) as Pick<FuturesPosition, (typeof wsPositionDerivedFields)[number]>;
};

/**
 * Merges a push, which may only contain the changed fields, into a position. Values that the change makes outdated are undefined
 * until the next account response.
 */
const mergePosition = (push: Data, last?: FuturesPosition): FuturesPosition => {
  const row = mergeUpdate(last && rawRecords.get(last), push);
  const merged = toPosition(row);
  // Servers write the same amount as "70" or "70.00".
  const isSameAmount = (name: 'positionQuantity' | 'avgPrice' | 'qty_liquidated' | 'isolatedMargin') =>
    last?.[name] === merged[name] || new SafeDecimal(orNaN(last?.[name])).equals(orNaN(merged[name]));
  const hasSameTrades =
    last?.isolated_mode === merged.isolated_mode &&
    (['positionQuantity', 'avgPrice', 'qty_liquidated'] as const).every(isSameAmount);
  if (last && hasSameTrades && isSameAmount('isolatedMargin')) return last;
  const updatedPosition = (): FuturesPosition => {
    // The margin changes the liquidation price and the margin rate only.
    if (last && hasSameTrades)
      return {
        ...last,
        isolatedMargin: merged.isolatedMargin,
        marginRate: undefined,
        maint_price: undefined,
      };
    // A trade changes all derived values except for the leverage.
    const derivedValues = derivedValuesIn(push);
    const leverage = derivedValues.leverage ?? last?.leverage;
    return { ...merged, ...derivedValues, leverage, maint_price: undefined };
  };
  const position = updatedPosition();
  rawRecords.set(position, row);
  return position;
};

/** Merges a push into the open positions. Their order stays the same, and new ones are appended. */
const mergePositions = (rows: Data[], last: CustomAsset): FuturesPosition[] => {
  const pushed = new Map<string, FuturesPosition | undefined>();
  for (const row of rows) {
    const positionId = toOptionalId(row.position_id);
    const known = positionId && last.positionIdMap[positionId];
    // The pair of a new position may be missing until the next response.
    if (positionId && (known || toOptionalId(row.symbol)))
      // A quantity of 0 means that the position was closed.
      pushed.set(
        positionId,
        toNumberOrNaN(row.qty) === 0 ? undefined : mergePosition(row, known || undefined),
      );
  }
  const allPositions = [...last.positions, ...last.virtualPositions].map((position) => {
    const next = pushed.has(position.position_id) ? pushed.get(position.position_id) : position;
    pushed.delete(position.position_id);
    return next;
  });
  return [...allPositions, ...pushed.values()].filter((position) => position !== undefined);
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
    const balance = parseIfChanged(mergeUpdate(known && rawRecords.get(known), row), known, toBalance);
    balancesByCoin.set(balance.coin, balance);
  }
  const allPositions = mergePositions(toRecordList(push.positions), last);
  return accountWith({ allPositions, balances: [...balancesByCoin.values()], response: push }, last);
};
