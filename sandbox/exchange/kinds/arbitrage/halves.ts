import { Refusal } from '../../../account/Refusal';
import type { Desk } from '../../bots/bot';
import type { Money } from '../../money';

const pause = 3000;

/** Changes a position in two halves, some seconds apart: the second one can still be called off. */
export const createHalves = (desk: Desk) => {
  let rest: { way: 'in' | 'out'; amount: Money; stop: () => void } | undefined;
  return {
    /** Refuses another change while one is under way: comes before any money moves. */
    check: () => {
      if (rest) throw new Refusal(-3004, 'the last change is still under way');
    },
    /** Answers what the first half does. A change that can't be halved happens at once. */
    change: <Moved>(
      way: 'in' | 'out',
      amount: Money,
      smallest: Money,
      act: (part: Money) => Moved,
    ): Moved => {
      const half = amount / 2n;
      if (half < smallest) return act(amount);
      const answer = act(half);
      const finish = () => {
        rest = undefined;
        act(amount - half);
        desk.changed();
      };
      rest = { way, amount: amount - half, stop: desk.at(desk.now() + pause, finish) };
      return answer;
    },
    interrupt: () => {
      if (!rest) throw new Refusal(-3004, 'no change is under way');
      const { way, amount, stop } = rest;
      stop();
      rest = undefined;
      return { way, amount };
    },
    record: () => ({ adding_position: rest?.way === 'in', reducing_position: rest?.way === 'out' }),
  };
};
