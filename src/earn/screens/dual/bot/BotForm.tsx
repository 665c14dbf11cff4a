import { type ReactNode, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useFormKey } from '@/change/busy';
import { FormScope } from '@/component/form/FormScope';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useDualBot } from '@/earn/dual/bot/autoHooks';
import { botLockKey } from '@/earn/dual/bot/autoState';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { blockReasonOf, blockReasons, type BotAction, botActionsOf } from '@/earn/dual/bot/botActions';

interface Props {
  id: string;
  action: BotAction;
  title: string;
  onDone: () => void;
  /** Renders the form. It gets the bot as it was when the form opened. */
  children: (bot: DualAutoBotOrder) => ReactNode;
}

/** Checks once whether the bot allows the action. Later updates of the bot don't replace the form while the user fills it in. */
const OpenForm = ({ bot, action, title: formTitle, onDone, children }: Props & { bot: DualAutoBotOrder }) => {
  const st = useStr();
  const [initialBot] = useState(bot);
  // Another device can have requested a transfer, which blocks further ones.
  const [blockReason] = useState(() => blockReasonOf(bot, action));
  // Another device can also have closed the bot, which then allows fewer actions. The form for redeeming explains that itself.
  if (action !== 'redeem' && !botActionsOf(initialBot).some((possible) => possible === action))
    return (
      <SheetFrame title={formTitle} onClose={onDone}>
        {st('change_outdated')}
      </SheetFrame>
    );
  if (!blockReason) return children(initialBot);
  const [title, text] = blockReasons[blockReason];
  return (
    <SheetFrame title={st(title)} onClose={onDone}>
      {st(text)}
    </SheetFrame>
  );
};

/**
 * Sheet to change a running bot that makes one dual investment after another. Loads its record first, as entries of lists can lack
 * some settings. If a change is rejected because another device has changed the bot, the form opens again with the current record.
 */
export const BotForm = (props: Props) => {
  const { id, title, onDone } = props;
  const { data: bot, isFetching, error, refetch } = useDualBot(id);
  // The cached record can be old. Later requests don't close the form.
  const [isLoaded, setLoaded] = useState(false);
  if (!isLoaded && bot && !isFetching) setLoaded(true);
  const formKey = useFormKey(botLockKey(id));
  return isLoaded && bot ? (
    <FormScope version={formKey}>
      <OpenForm {...props} bot={bot} />
    </FormScope>
  ) : (
    <SheetFrame title={title} onClose={onDone}>
      <PageLoadingOrError isLoading={isFetching} error={error} onRetry={refetch} />
    </SheetFrame>
  );
};
