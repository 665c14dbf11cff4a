import type { ComponentProps } from 'react';
import { $st } from '@/base/texts/translate';
import { botLockKey } from '@/bot/change/changeBot';
import type { Validation } from '@/bot/change/repeatValidation';
import type { StopResult } from '@/bot/futuresGrid/stopEntry';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { GridFuturesTPSLSetContainer } from '@/bot/screens/components/stops/GridFuturesTPSLSetContainer';
import { useBusy } from '@/change/busy';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { coinName } from '@/market/pair/coinName';
import { useHasPrice } from '@/market/ticker/latestPrice';

type Fields = ComponentProps<typeof GridFuturesTPSLSetContainer>;

interface Props
  extends
    Pick<BotFormProps, 'order' | 'onDone'>,
    Pick<
      Fields,
      'subject' | 'part' | 'initial' | 'displayedPair' | 'rows' | 'closesAtMarket' | 'offersDollars'
    > {
  /** `done` is the message after the change was accepted. `problemNow` validates the stop again right before the request. */
  onChange: (
    stop: StopResult,
    done: string,
    problemNow: Validation['problemNow'],
  ) => Promise<Pick<ChangeOutcome, 'status'>>;
}

/** Sheet for the take-profit or stop-loss of a running bot. Closes when the change is accepted. */
export const StopForm = ({ order, onDone, onChange, ...fields }: Props) => {
  const isBusy = useBusy(botLockKey(order));
  const hasPrice = useHasPrice(order);
  // `high` is the upper stop-loss of neutral grids, and empty for all other stops.
  const { kind, level, high } = fields.initial;
  const submit = async (...changeArguments: Parameters<typeof onChange>) => {
    const { status } = await onChange(...changeArguments);
    if (status === 'accepted') onDone();
  };
  return (
    <GridFuturesTPSLSetContainer
      {...fields}
      pair={order}
      coin={coinName(order.quote)}
      isBusy={isBusy || !hasPrice}
      requiresChange
      // Accepts a stop that ends the bot immediately, after a confirmation.
      canConfirmEnd
      // Called when the user saves the stop.
      onEnterBack={(stop, problemNow) => void submit(stop, $st('word_saved'), problemNow)}
      onCancel={onDone}
      onReset={
        level.value || high.value
          ? // An empty price removes the stop, which needs no validation.
            () => void submit({ stop_type: kind, price: '' }, $st('running_stop_removed'), () => undefined)
          : undefined
      }
    />
  );
};
