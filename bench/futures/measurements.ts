import { calculatePositionAt } from '@/futures/account/calculatePositionAt';
import { type CustomAsset, type FuturesPosition } from '@/futures/account/customAsset';
import { mergeAccountPush, toCustomAsset } from '@/futures/account/parseAccount';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { printCost, printSpeedup } from '../timesOf';

setDependenciesForTests('http://127.0.0.1');

// Both must be equal, as each turn changes another position. The names of the measurements contain the number, too.
const positionCount = 200;
const turns = 200;

/** The full account. In each turn, one position has grown. */
const accountAt = (turn: number) => ({
  positions: Array.from({ length: positionCount }, (_, i) => ({
    position_id: String(i),
    symbol: `COIN${i}.PERP/USDT`,
    position_side: 'LONG',
    isolated_mode: 'CROSS',
    qty: i === turn ? '2.5' : '1.5',
    avg_price: String(100 + i),
    leverage: '10',
    maint_margin: '0.75',
    init_margin: '15',
    value: '150',
    margin_rate: '0.01',
    unrealized_pnl: '1.25',
    unrealized_pnl_rate: '0.0833',
    realized_pnl: '0',
    qty_liquidated: '0',
    maint_price: '90.5',
    created_time: 1_780_000_000_000 + i,
  })),
  balances: [
    { coin: 'USDT', free: String(turn), debts: '0', unrealized_pnl: '0', assets: '1', available: '1' },
  ],
  position_mode: 'BUYSELL',
});

/** Returns the number of rows to render again: those whose position object has changed. */
const countChangedRows = (asset: CustomAsset, previous: Partial<Record<string, FuturesPosition>>) =>
  asset.positions.filter((position) => {
    if (position === previous[position.position_id]) return false;
    // Rendering a row includes this calculation.
    calculatePositionAt(position, position.avgPrice);
    return true;
  }).length;

const responses = Array.from({ length: turns }, (_, turn) => accountAt(turn));
// Turn -1 is the initial state, in which no position has grown.
let account = toCustomAsset(accountAt(-1));
let changedRows = 0;
const applyResponse = (turn: number) => {
  const next = toCustomAsset(responses[turn] ?? {}, account);
  changedRows = countChangedRows(next, account.positionIdMap);
  account = next;
};
/** The reference: without the previous account, every position is parsed and rendered again. */
const parseAll = {
  name: 'parsing all positions again',
  run: (turn: number) => countChangedRows(toCustomAsset(responses[turn]), {}),
  runs: turns,
};
printSpeedup(
  { name: 'a full account with one changed position among 200', run: applyResponse, runs: turns },
  parseAll,
  // At least 3 times as fast.
  3,
);
// In each turn one position has grown, and the previous one has shrunk again.
if (changedRows !== 2) throw new Error(`${changedRows} rows were drawn: nothing was measured`);

/** Updates as sent by the account's stream, with changed positions only. Each position grows once, and later shrinks again. */
const messages = Array.from({ length: 2 * turns }, (_, turn) => ({
  positions: accountAt(turn).positions.slice(turn % positionCount, (turn % positionCount) + 1),
  balances: accountAt(turn).balances,
}));
account = toCustomAsset(accountAt(-1));
let changes = 0;
const applyUpdate = (turn: number) => {
  const next = mergeAccountPush(messages[turn] ?? {}, account);
  changes += countChangedRows(next, account.positionIdMap);
  account = next;
};
for (let turn = 0; turn < 2 * turns; turn += 1) applyUpdate(turn);
if (changes !== 2 * turns) throw new Error(`${changes} rows were drawn: nothing was measured`);
printSpeedup(
  { name: 'a message for one position among 200', run: applyUpdate, runs: 2 * turns },
  parseAll,
  // At least 10 times as fast.
  10,
);

const visible = account.positions.slice(0, 50);
const follow = (turn: number) => {
  for (const position of visible) calculatePositionAt(position, 100 + turn / 100);
};
/** The reference: the main calculations with JavaScript's numbers instead of decimals. */
const followInBinary = (turn: number) => {
  for (const { positionQuantity, avgPrice, leverage } of visible) {
    const [quantity, now] = [Number(positionQuantity), 100 + turn / 100];
    const gain = (now - Number(avgPrice)) * quantity;
    String([quantity * now, gain, (gain * Number(leverage)) / (quantity * now)]);
  }
};
printCost(
  { name: 'a new price with 50 visible positions', run: follow, runs: turns },
  { name: 'in binary numbers', run: followInBinary, runs: turns },
  // At most 15 times as long.
  15,
);
process.exit();
