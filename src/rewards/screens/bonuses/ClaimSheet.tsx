/*
 * Turns the step that `useBonusStep` works out for a bonus into a sheet. Until there is a step,
 * the loading sheet takes its place and offers the hook's `retry`. Closing the sheet and leaving
 * the step both end in `onDone`.
 */
import { useStr } from '@/base/texts/translate';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { BonusLoadingSheet } from './BonusLoadingSheet';
import { BonusStateView } from './BonusStateView';
import { useBonusStep } from './useBonusStep';

interface Props {
  bonus_id: string;
  /** Called if the user has to take part in the bonus's task first. */
  onRegister: (task_id: string) => void;
  onDone: () => void;
}

/** State of a bonus, with the next action. */
export default function ClaimSheet({ bonus_id, onRegister, onDone }: Props) {
  const st = useStr();
  const { bonus, step, isLoading, error, retry } = useBonusStep(bonus_id, {
    register: onRegister,
    leave: onDone,
  });
  // Tests the step and not `isLoading`, so a step that the hook still returns stays visible during
  // a reload.
  if (!step)
    return (
      <BonusLoadingSheet
        title={st('bonus_state_title')}
        isLoading={isLoading}
        error={error}
        onRetry={retry}
        onClose={onDone}
      />
    );
  // A step without an action gets a button that just closes the sheet.
  const { title, text, extra, isPast, action } = step;
  return (
    <SheetFrame
      title={title}
      onClose={onDone}
      actions={action ? [action] : [{ text: st('got_it_title'), onPress: onDone }]}
    >
      <BonusStateView {...{ bonus, text, isPast }} isOnSheet>
        {extra}
      </BonusStateView>
    </SheetFrame>
  );
}
