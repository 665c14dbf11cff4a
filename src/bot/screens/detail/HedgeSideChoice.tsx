/*
 * Offers the sides in `hedgeSides` as pills with translated titles. It keeps no state, so the
 * parent has to pass the new `side` back after `onChoose`.
 */
import { useStr } from '@/base/texts/translate';
import { type HedgeSide, hedgeSideNames, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import { ChoicePills } from '@/component/tabs/ChoicePills';

interface Props {
  side: HedgeSide;
  onChoose: (side: HedgeSide) => void;
}

/** Selects one of the two grids of a hedge bot. */
export const HedgeSideChoice = ({ side, onChoose }: Props) => {
  const st = useStr();
  return (
    <ChoicePills
      choices={hedgeSides.map((key) => ({ key, title: st(hedgeSideNames[key]) }))}
      chosen={side}
      onChoose={onChoose}
    />
  );
};
