// Simulates transfers into and out of a running futures grid.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import { formatMoney, minOf, parseMoney } from '../../money';
import { moveMoney, readTransfer } from '../positionTransfers';
import { aboveMaximumError } from '../shares';
import { previewAdjustment } from './adjustment';
import { estimatesToWire } from './estimates';
import { applyPlan, planToWire, type RunningGrid } from './plan';

/**
 * All transfers end in one signed path, positive into the grid and negative out of it, while the
 * two checks only preview and move nothing.
 */
export const createGridTransfers = (grid: RunningGrid) => {
  const { positions, desk, leg } = grid;
  const maxWithdrawal = {
    profit: leg.extractable,
    // Losses can eat into the extra margin, so the spare balance caps it: with 200 of extra margin
    // and 150 spare, 150 can go out.
    margin: () => minOf(leg.preview().extraMargin, leg.spare()),
    investment: leg.spare,
  };
  /** The amount is negative for withdrawals. */
  const transfer = ({ type, amount }: ReturnType<typeof readTransfer>) => {
    const maxAmount = maxWithdrawal[type]();
    // Rejects zero as well. With a maximum of 150, an amount of -200 fails because 200 > 150.
    if (!amount || -amount > maxAmount) throw aboveMaximumError(maxAmount);
    if (type === 'profit' && amount > 0n) throw new RejectedRequestError(-1, 'a profit only goes out');
    // `profit` in a change counts what is withdrawn, so its sign flips: an amount of -30 becomes a
    // profit of 30.
    const change = type === 'profit' ? { profit: -amount } : { [type]: amount };
    // Only a changed investment leads to a new grid with other orders, so margin and profit skip
    // this preview and have no reason to be refused here.
    const { reason, answer } = type === 'investment' ? previewAdjustment(grid, change) : { answer: {} };
    return applyPlan({
      reason,
      answer,
      make: () => {
        // Money moves first: if this throws, the leg's own amounts stay as they were.
        const transferResult = moveMoney(positions, desk, type, amount);
        leg.apply(change);
        return transferResult;
      },
    });
  };

  return {
    transfer: (body: JsonObject) => {
      const requestedTransfer = readTransfer(body);
      const { type, amount } = requestedTransfer;
      // Margin can be paid with another coin, which is exchanged first.
      const isPaidInOtherCoin =
        type === 'margin' && amount > 0n && body.coin && body.coin !== desk.pair.quote;
      if (!isPaidInOtherCoin) return transfer(requestedTransfer);
      return transfer({ type, amount: desk.buyQuote(amount, String(body.coin)) });
    },
    // With nothing to extract the amount is 0, which `transfer` rejects.
    takeProfit: () => transfer({ type: 'profit', amount: -leg.extractable() }),
    // Some requests have the direction in `type`.
    checkMargin: ({ type, direction = type, extra_margin }: JsonObject) => {
      const amount = parseMoney(extra_margin) ?? 0n;
      const isOut = direction === 'out';
      return planToWire({
        // The preview doesn't know which coin the user will pay with, so it can't check the balance.
        reason: isOut && amount > maxWithdrawal.margin() ? 'MARGIN_NOT_ENOUGH' : undefined,
        answer: {
          max_amount: formatMoney(maxWithdrawal.margin()),
          ...estimatesToWire(leg, leg.preview({ margin: isOut ? -amount : amount })),
        },
      });
    },
    // Here `profit` is positive for a withdrawal, unlike the amount in `transfer`. A missing one
    // counts as 0 and previews the current state.
    checkProfit: ({ profit }: JsonObject) => {
      const [amount, maxAmount] = [parseMoney(profit) ?? 0n, leg.extractable()];
      return planToWire({
        reason: amount > maxAmount ? 'PROFIT_TOO_SMALL' : undefined,
        answer: {
          max_amount: formatMoney(maxAmount),
          ...estimatesToWire(leg, leg.preview({ profit: amount })),
        },
      });
    },
  };
};
