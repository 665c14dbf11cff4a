import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';

/** Asks before new positions are no longer paid by the exchange. `payer`: the name of the money that pays instead. */
export const confirmLeavingPropTrading = (payer: string): Promise<boolean> =>
  firstValueFrom(
    AlertOb({
      title: $st('prop_trading_leave_title'),
      content: `${$st('one_click_paid_by')}: ${payer}`,
      okText: $st('prop_trading_leave'),
    }),
    { defaultValue: false },
  );
