/*
 * Passes `sendClose` a `choose` callback that first checks for an obstacle, then either asks the
 * user in a sheet or ends with a toast.
 */
import { defer, EMPTY, finalize, from, switchMap } from 'rxjs';
import { closeObstacle } from '@/bot/change/closeObstacle';
import { sendClose } from '@/bot/change/closeRequest';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

const askHow = (bot: ExchangeOrder) => {
  ProgressHud.show();
  return closeObstacle(bot).pipe(
    finalize(ProgressHud.dismiss),
    switchMap((obstacle) => {
      // A missing or non-final obstacle still opens the sheet, with its text if any. A final one
      // completes without emitting a choice.
      if (!obstacle?.isFinal)
        return defer(() => from(import('./CloseSheet'))).pipe(
          switchMap(({ confirmClose }) => confirmClose(bot, obstacle?.text)),
        );
      toast(obstacle.text, 4000);
      return EMPTY;
    }),
  );
};

/** Closes a running bot, after the user has seen what they get for it. */
export const closeBot = (bot: ExchangeOrder) => void sendClose(bot, { choose: () => askHow(bot) });
