import { replaceEqualDeep } from '@tanstack/react-query';
import { TraderAccountRiskState } from '@/futures/terms/funds';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import {
  type Data,
  dataOf,
  defineRecord,
  enumOr,
  enumValue,
  figureText,
  id,
  idOf,
  recordsOf,
  text,
  textOr,
  time,
  toDecimalText,
  toNumberOrNaN,
} from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { AssetMarginMode, FutureOrderMarginType, OrderPositionMode } from '@/order/terms';

/** What is held of a pair. Quantities are in the base coin, money in the quote coin; all as texts. */
export interface FuturesPosition {
  position_id: string;
  /** BTC.PERP/USDT */
  symbol: string;
  /** A position whose side is unknown can't be changed. */
  position_side: 'LONG' | 'SHORT' | 'unknown';
  isolated_mode: FutureOrderMarginType;
  /** Below 0 for a short position. */
  positionQuantity: string;
  avgPrice: string;
  leverage?: string;
  maint_margin: string;
  initialMargin?: string;
  /** The money under an isolated position. */
  isolatedMargin?: string;
  positionValue?: string;
  /** 0.0123 is 1.23 %. */
  marginRate?: string;
  unrealizedPnl?: string;
  unrealizedPnlRate?: string;
  realizedPnl: string;
  /** Not 0: a part has been liquidated. */
  qty_liquidated: string;
  /** Where it would be liquidated; 0 or less where it can't be. */
  maint_price?: string;
  created_time: number;
}

/** What follows from the whole account, and may be missing where a single position is told. */
export const wsPositionDerivedFields = [
  'leverage',
  'marginRate',
  'initialMargin',
  'positionValue',
  'unrealizedPnl',
  'unrealizedPnlRate',
] as const satisfies (keyof FuturesPosition)[];

/** A position that was only told so far: its figures follow with the next answer, and it can't be changed before. */
export const isWebSocketPosition = (position: FuturesPosition): boolean =>
  wsPositionDerivedFields.some((name) => position[name] === undefined);

/** A coin with which positions are held. */
export interface FuturesBalance {
  coin: string;
  free: string;
  /** Below 0. */
  debts: string;
  unrealized_pnl: string;
  assets: string;
  /** What new orders may use. */
  available: string;
}

/** The figures of an account whose coins all pay together, in `MultiIntermediaryEquity`. */
export interface QuoteRisk {
  assets_margin_mode: AssetMarginMode;
  multi_maint_margin: Numeric;
  multi_mode_equity: Numeric;
}

/** The futures account. What has not changed stays the same object from one record to the next. */
export interface CustomAsset {
  positions: FuturesPosition[];
  /** Of pairs in the currency for practice. */
  virtualPositions: FuturesPosition[];
  balances: FuturesBalance[];
  /** Whether a coin that isn't among them isn't held. */
  areBalancesTold: boolean;
  /** By pair: one position, or one for each direction. */
  positionMap: Partial<Record<string, FuturesPosition[]>>;
  positionIdMap: Partial<Record<string, FuturesPosition>>;
  balanceMap: Partial<Record<string, FuturesBalance>>;
  positionMode: OrderPositionMode;
  assets_margin_mode: AssetMarginMode;
  quoteRisks: QuoteRisk[];
  riskState: TraderAccountRiskState;
  hasPositions: boolean;
}

const toPosition = defineRecord({
  position_id: id(),
  symbol: id(),
  position_side: enumValue(['LONG', 'SHORT']),
  isolated_mode: enumOr(FutureOrderMarginType, 'ISOLATED'),
  positionQuantity: figureText('qty'),
  // Some servers tell that of a short position with a minus.
  avgPrice: {
    from: 'avg_price',
    read: (price: unknown) => new SafeDecimal(toDecimalText(price)).abs().toFixed(),
  },
  leverage: figureText(),
  maint_margin: figureText(),
  initialMargin: figureText('init_margin'),
  isolatedMargin: text(),
  positionValue: figureText('value'),
  marginRate: figureText(),
  unrealizedPnl: figureText(),
  unrealizedPnlRate: figureText(),
  realizedPnl: figureText('realized_pnl'),
  // Most positions have never lost a part, and some servers then say nothing.
  qty_liquidated: textOr('0'),
  maint_price: text(),
  created_time: time(),
}) satisfies (row: Data) => FuturesPosition;

const toBalance: (row: Data) => FuturesBalance = defineRecord({
  coin: id(),
  free: figureText(),
  debts: figureText(),
  unrealized_pnl: figureText(),
  assets: figureText(),
  available: figureText(),
});

const toRisk: (row: Data) => QuoteRisk = defineRecord({
  assets_margin_mode: enumOr(AssetMarginMode, 'SINGLE'),
  multi_maint_margin: figureText(),
  multi_mode_equity: figureText(),
});

/** Whether a pair, or a coin, is for practice: of the currency that the exchange gives away. */
export const isVirtualSymbol = (symbol: string): boolean =>
  symbol === VIRTUAL_CURRENCY || symbol.endsWith(`/${VIRTUAL_CURRENCY}`);

/** The old one of two flat records that hold the same: its readers hear of nothing. */
const keep = <Kept extends object>(last: Kept | undefined, next: Kept): Kept => {
  if (!last) return next;
  let left = 0;
  for (const name in last) if (Object.hasOwn(last, name)) left += 1;
  for (const name in next) {
    if (!Object.is(next[name], last[name])) return next;
    left -= 1;
  }
  return left === 0 ? last : next;
};

/** The same for lists. */
const keepList = <Item>(last: Item[] | undefined, next: Item[]): Item[] =>
  last?.length === next.length && next.every((item, place) => item === last[place]) ? last : next;

/** What each record was last read from: a push may tell no more than what has changed of it. */
const toldAs = new WeakMap<object, Data>();

/** Servers tell of all that is held, though hardly anything of it has changed: only what is told anew is read. */
const readNews = <Read extends object>(
  row: Data,
  last: Read | undefined,
  read: (row: Data) => Read,
): Read => {
  const told = last && toldAs.get(last);
  if (told && keep(told, row) === told) return last;
  const known = keep(last, read(row));
  toldAs.set(known, row);
  return known;
};

/** By pair, and by id. */
const mapsOf = (held: FuturesPosition[], last?: CustomAsset) => {
  const positionMap: CustomAsset['positionMap'] = {};
  const positionIdMap: CustomAsset['positionIdMap'] = {};
  for (const position of held) {
    (positionMap[position.symbol] ??= []).push(position);
    positionIdMap[position.position_id] = position;
  }
  if (last)
    for (const symbol in positionMap)
      positionMap[symbol] = keepList(last.positionMap[symbol], positionMap[symbol] ?? []);
  return { positionMap, positionIdMap };
};

const { read: readMode } = enumOr(OrderPositionMode, 'BUYSELL');
const { read: readRiskState } = enumOr(TraderAccountRiskState, 'TRADING');

/** The positions whose margin is all that the account has of a coin, not a part set aside for each. */
export const crossPositionsIn = (positions: readonly FuturesPosition[], coin: string): FuturesPosition[] =>
  positions.filter(({ isolated_mode, symbol }) => isolated_mode === 'CROSS' && symbol.endsWith(`/${coin}`));

/** What new orders may use of a coin: "NaN" before the account has told its coins. */
export const availableIn = (
  { balanceMap, areBalancesTold }: Pick<CustomAsset, 'balanceMap' | 'areBalancesTold'>,
  coin: string,
): string => balanceMap[coin]?.available ?? (areBalancesTold ? '0' : 'NaN');

interface Told {
  held: FuturesPosition[];
  balances: FuturesBalance[];
  /** What else was told with them. */
  reply: Data;
}

const accountWith = ({ held, balances: told, reply }: Told, last?: CustomAsset): CustomAsset => {
  const positions = keepList(
    last?.positions,
    held.filter(({ symbol }) => !isVirtualSymbol(symbol)),
  );
  const virtualPositions = keepList(
    last?.virtualPositions,
    held.filter(({ symbol }) => isVirtualSymbol(symbol)),
  );
  const isHeldAsBefore = positions === last?.positions && virtualPositions === last.virtualPositions;
  const { positionMap, positionIdMap } = isHeldAsBefore ? last : mapsOf(held, last);
  const balances = keepList(last?.balances, told);
  const quoteRisks = Array.isArray(reply.quote_risks)
    ? replaceEqualDeep(last?.quoteRisks, recordsOf(reply.quote_risks).map(toRisk))
    : (last?.quoteRisks ?? []);
  return keep(last, {
    positions,
    virtualPositions,
    balances,
    // Some servers write an empty list as null.
    areBalancesTold: reply.balances !== undefined || last?.areBalancesTold === true,
    positionMap,
    positionIdMap,
    balanceMap:
      balances === last?.balances
        ? last.balanceMap
        : Object.fromEntries(balances.map((balance) => [balance.coin, balance])),
    positionMode: readMode(reply.position_mode ?? last?.positionMode),
    assets_margin_mode: quoteRisks[0]?.assets_margin_mode ?? 'SINGLE',
    quoteRisks,
    riskState: readRiskState(reply.risk_state ?? last?.riskState),
    hasPositions: held.length > 0,
  });
};

/**
 * A position after a push, which may only contain the changed fields. Values that depend on the whole account are undefined until
 * the next account response.
 */
const toPushed = (push: Data, last?: FuturesPosition): FuturesPosition => {
  const row = mergeUpdate(last && toldAs.get(last), push);
  const derived = toPosition(push);
  const pushed = {
    ...toPosition(row),
    ...Object.fromEntries(wsPositionDerivedFields.map((name) => [name, derived[name]])),
  };
  // Servers write the same amount as "70" or "70.00".
  const isSameAmount = (name: 'positionQuantity' | 'avgPrice' | 'qty_liquidated' | 'isolatedMargin') =>
    last?.[name] === pushed[name] || new SafeDecimal(orNaN(last?.[name])).equals(orNaN(pushed[name]));
  if (
    last?.isolated_mode === pushed.isolated_mode &&
    (['positionQuantity', 'avgPrice', 'qty_liquidated'] as const).every(isSameAmount)
  ) {
    if (isSameAmount('isolatedMargin')) return last;
    // The margin changes the liquidation price and the margin rate only.
    const moved = {
      ...last,
      isolatedMargin: pushed.isolatedMargin,
      marginRate: undefined,
      maint_price: undefined,
    };
    toldAs.set(moved, row);
    return moved;
  }
  const missing = wsPositionDerivedFields.filter((name) => Number.isNaN(Number(pushed[name])));
  const { leverage } = pushed;
  const position = {
    ...pushed,
    ...Object.fromEntries(missing.map((name) => [name, undefined])),
    leverage: Number.isNaN(Number(leverage)) ? last?.leverage : leverage,
    maint_price: undefined,
  };
  toldAs.set(position, row);
  return position;
};

/** Those that the push names, each in its place, and what is new behind them. */
const heldAfterPush = (rows: Data[], last: CustomAsset): FuturesPosition[] => {
  const pushed = new Map<string, FuturesPosition | undefined>();
  for (const row of rows) {
    const position = idOf(row.position_id);
    const known = position && last.positionIdMap[position];
    // Of which pair a new one is may only follow with the next answer.
    if (position && (known || idOf(row.symbol)))
      pushed.set(position, toNumberOrNaN(row.qty) === 0 ? undefined : toPushed(row, known || undefined));
  }
  const held = [...last.positions, ...last.virtualPositions].map((position) => {
    const next = pushed.has(position.position_id) ? pushed.get(position.position_id) : position;
    pushed.delete(position.position_id);
    return next;
  });
  return [...held, ...pushed.values()].filter((position) => position !== undefined);
};

const balanceOf = ({ coin }: Data, last?: CustomAsset) => last?.balanceMap[idOf(coin) ?? ''];

/** The account after an answer. */
export const toCustomAsset = (reply: unknown, last?: CustomAsset): CustomAsset => {
  const account = dataOf(reply);
  const held = recordsOf(account.positions).map((row) =>
    readNews(row, last?.positionIdMap[idOf(row.position_id) ?? ''], toPosition),
  );
  const balances = Array.isArray(account.balances)
    ? recordsOf(account.balances).map((row) => readNews(row, balanceOf(row, last), toBalance))
    : (last?.balances ?? []);
  return accountWith({ held, balances, reply: account }, last);
};

/** The account after a message of its stream, which tells only what has changed. */
export const withPushed = (push: Data, last: CustomAsset): CustomAsset => {
  const byCoin = new Map(last.balances.map((balance) => [balance.coin, balance]));
  for (const row of recordsOf(push.balances)) {
    const known = balanceOf(row, last);
    const balance = readNews(mergeUpdate(known && toldAs.get(known), row), known, toBalance);
    byCoin.set(balance.coin, balance);
  }
  const held = heldAfterPush(recordsOf(push.positions), last);
  return accountWith({ held, balances: [...byCoin.values()], reply: push }, last);
};
