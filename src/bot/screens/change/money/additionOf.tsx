import { TransferType } from '@/base/trade/orderTypes';
import { sharedAdditionNotes } from '@/bot/copy/agreedShare';
import { isLockFund } from '@/bot/published/lockFund/checkIsGridV4Eb';
import { isFollow } from '@/bot/read/follows';
import { InvestableBalance } from '@/bot/screens/components/InvestableBalance';
import { confirmBot } from '@/bot/screens/create/confirmBot';
import { CopiedGrid } from './CopiedGrid';
import { transferTexts } from './transferTexts';
import type { useMoneyForm } from './useMoneyForm';

const { investment } = TransferType;

/** What the sheet shows while the user adds money. */
export const additionOf = (form: ReturnType<typeof useMoneyForm>) => {
  const { st, num, order, funds, type, coin, decimals, limits, effects, enteredText, investmentRows } = form;
  const { title, note } = transferTexts[type];
  // The bot buys coins with the added money at once.
  const isPurchase = funds.areSpentAtOnce === true;
  const noteId = isPurchase ? 'bot_money_buy_once' : note.in;
  const shareNotes = sharedAdditionNotes(order);
  // The user has to confirm additions to the copy of a long-term ("lock-fund") grid, and reads the notes there, not in this sheet.
  const isLockedCopy = type === investment && isFollow(order) && isLockFund(order);
  return {
    title: st(isPurchase ? 'bot_buy_once' : title.in),
    header: isLockedCopy && <CopiedGrid bot={effects.liveBot} />,
    input: (
      <InvestableBalance
        {...{ coin, decimals }}
        available={form.available}
        value={form.amount}
        // Lets the user convert the base coin to fund the addition.
        convertibleCoin={isLockedCopy ? order.base : undefined}
        shares={funds.shares}
        onChange={form.setAmount}
        onLeave={form.onDone}
      />
    ),
    rows: [
      limits.min && {
        title: st('bot_money_least'),
        value: num(limits.min, { precision: decimals, coin, rounding: 'ceil' }),
      },
      ...investmentRows,
    ],
    notes: isLockedCopy
      ? []
      : [noteId !== undefined && { text: st(noteId) }, ...shareNotes.map((text) => ({ text }))],
    action: isPurchase ? st('bot_buy_once') : form.actionWith(enteredText),
    doneText: st('bot_money_added', { amount: enteredText }),
    confirm: isLockedCopy
      ? () =>
          confirmBot(
            {
              rows: [{ title: st('bot_money_amount'), value: enteredText }, ...investmentRows],
              notes: shareNotes,
            },
            { title: st('bot_money_confirm'), action: form.actionWith(enteredText) },
          )
      : undefined,
  };
};
