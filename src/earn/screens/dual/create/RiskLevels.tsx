/*
 * Offers risk levels as pills, each standing for a pair of buy and sell distances calculated from
 * the coin's usual daily move. No level is stored: the chosen pill is found by comparing the
 * inputs with each proposal, so editing a distance by hand can deselect it.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import type { Inputs } from '@/earn/dual/strategies/fields';
import { dailyMove, proposalFor, riskTypes } from '@/earn/dual/strategies/riskLevels';
import { useQuery } from '@/network/query/useQuery';
import type { Pair } from './PairChoice';

interface Props {
  pair: Pair;
  inputs: Inputs;
  onChoose: (inputs: Inputs) => void;
}

/** Fills the form with the parameters of a risk level. */
export const RiskLevels = ({ pair, inputs, onChoose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Usual daily price change as a fraction, from which the proposals are calculated. Undefined for coins without enough history.
  const move = useQuery(dailyMove(pair)).data?.move;
  // Hides the pills while the query is loading too, and for a move of 0.
  if (!move) return null;
  // Both distances must match exactly as entered: '5.0' doesn't count as '5'. If two levels had
  // equal proposals, the first would be marked.
  const isFilled = (proposal: Inputs) =>
    proposal.buyDistance === inputs.buyDistance && proposal.sellDistance === inputs.sellDistance;
  return (
    <View>
      <Text style={style.note}>{st('dual_risk')}</Text>
      <ChoicePills
        style={style.levels}
        choices={riskTypes.map((key) => ({ key, title: st(`ai_${key}`) }))}
        chosen={riskTypes.find((risk) => isFilled(proposalFor(risk, move)))}
        onChoose={(risk) => onChoose({ ...inputs, ...proposalFor(risk, move) })}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  note: { ...font.label, color: t.secondary },
  levels: { marginHorizontal: -16, marginTop: -4 },
}));
