import { useEffect, useRef } from 'react';
import { GetAppPreferences } from '@/order/choices/appPreferences';
import { type ChangeEntry, type OrderEntry, withoutAmount } from './orderEntry';

/** Returns functions that prepare the form for the next order after one was sent. */
export const useNextOrder = (entry: OrderEntry, change: ChangeEntry, clearExits: () => void) => {
  const latestAmount = useRef(entry.amount);
  useEffect(() => {
    latestAmount.current = entry.amount;
  });
  /**
   * Whether the form still contains the submitted amount. The user can type the next one while waiting for the response. `entry`
   * is from the render in which the order was sent, so its amount is the submitted one.
   */
  const isAmountUnchanged = () => latestAmount.current === entry.amount;
  return {
    /** After a lost response: clears the amount, so that a second tap can't place the order again. */
    clearSubmittedAmount: () => {
      if (isAmountUnchanged()) change(withoutAmount);
    },
    /** After an accepted order. `isSent` hides errors until the user changes the form. */
    prepareNextOrder: () => {
      // The user has already typed the amount of the next order. Keep it, and show its errors.
      if (!isAmountUnchanged()) {
        change({ isSent: false });
        return;
      }
      // Users can turn off in the settings that the amount is cleared, except for split orders. The exits then stay, too: without
      // them, a second tap would place the same order unprotected.
      const keepsAmount = entry.kind !== 'grid' && !GetAppPreferences('createdOrderResetAmount');
      if (keepsAmount) {
        change({ isSent: true });
        return;
      }
      clearExits();
      // The next order has no exits by default. Trigger orders are a deliberate exception: their checkbox stays as it is.
      const keepsCheckbox = entry.kind === 'trigger';
      change({ isSent: true, ...withoutAmount, hasExits: keepsCheckbox && entry.hasExits });
    },
  };
};
