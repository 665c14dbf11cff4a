import { Refusal } from '../../account/Refusal';
import { day, minute } from '../../core/spans';
import type { Staking } from './staking';

const mostADay = 5;
/** Within this time, money that is taken out and put in again has changed its place. */
const soon = 5 * minute;

/** Refuses to take money out of the parts of a portfolio to whoever has moved it to and fro all day. */
export const checkChanges = (staking: Staking, userId: string, now: number) => {
  const moves = staking.eventsOf(userId).filter(({ product, time }) => product.group && time > now - day);
  const changes = moves
    .filter(({ operation }) => operation === 'un-stake')
    .filter((out) =>
      moves.some(
        ({ operation, time }) => operation === 'stake' && time >= out.time && time < out.time + soon,
      ),
    );
  if (new Set(changes.map(({ uniqueId }) => uniqueId)).size >= mostADay)
    throw new Refusal(679, 'the portfolio was changed too often today');
};
