import { useStr } from '@/base/texts/translate';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { legNames, type Side, sides } from '../create/hedgeGrid/hedgeRequest';

interface Props {
  side: Side;
  onChoose: (side: Side) => void;
}

/** Which of the two grids of a hedge is shown. */
export const SideChoice = ({ side, onChoose }: Props) => {
  const st = useStr();
  return (
    <ChoicePills
      choices={sides.map((key) => ({ key, title: st(legNames[key]) }))}
      chosen={side}
      onChoose={onChoose}
    />
  );
};
