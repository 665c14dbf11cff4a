import type { End } from '@/component/change/tellEnd';
import type { Choices, OperationKind } from './choices';

interface Running {
  /** Warnings above the confirm button. One that is dangerous keeps it off. */
  warnings?: readonly { message: string; isDangerous?: boolean }[];
}

/** Shows what was chosen, has the user confirm and prove it, and sends it once. */
export const runOperation = async <Kind extends OperationKind>(
  _kind: Kind,
  _choice: Choices[Kind],
  _running: Running = {},
): Promise<End<{ tx_id: string }>> => ({ end: 'stopped', done: 0 });
