import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { type Param, ParamsList } from '@/component/list/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';

interface Props<Proposal extends object> {
  proposals: readonly Proposal[];
  /** Nothing while they are on their way, or where there are none. */
  chosen?: Proposal;
  nameOf: (proposal: Proposal) => string;
  /** What the chosen one does. */
  rows: readonly Param[];
  isLoading: boolean;
  /** Said where the exchange proposes nothing: what else can be done. */
  none: string;
  onChoose: (proposal: Proposal) => void;
  onRetry: () => void;
}

/** In place of a proposal. */
export const NoProposal = ({ text, onRetry }: { text: string; onRetry: () => void }) => {
  const style = useStyle(styles);
  const st = useStr();
  return (
    <View style={style.none}>
      <Text style={style.text}>{text}</Text>
      <VButton text={st('common_try_again')} onPress={onRetry} />
    </View>
  );
};

/** Settings that the exchange proposes for a new bot, one of which is chosen. */
export const Proposals = <Proposal extends object>(props: Props<Proposal>) => {
  const { proposals, chosen, nameOf, rows, isLoading, none, onChoose, onRetry } = props;
  const style = useStyle(styles);
  if (!chosen && !isLoading) return <NoProposal text={none} onRetry={onRetry} />;
  return (
    <View style={style.card}>
      {proposals.length > 1 && (
        <SliderTopBar
          items={proposals.map((proposal) => ({ title: nameOf(proposal) }))}
          index={proposals.findIndex((proposal) => proposal === chosen)}
          onSelected={(index) => {
            const proposal = proposals[index];
            if (proposal) onChoose(proposal);
          }}
        />
      )}
      <ParamsList data={rows.map((row) => ({ ...row, isLoading: isLoading && !chosen }))} />
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 8 },
  none: { alignItems: 'center', gap: 12, paddingVertical: 16 },
  text: { ...font.body, textAlign: 'center', color: t.secondary },
}));
