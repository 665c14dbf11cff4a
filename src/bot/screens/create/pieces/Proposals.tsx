import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { type Param, ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';

interface NoneProps {
  /** What else can be done. */
  text: string;
  hasFailed: boolean;
  onRetry: () => void;
}

interface Props<Proposal extends object> {
  proposals: readonly Proposal[];
  /** Nothing while they are on their way, or where there are none. */
  chosen?: Proposal;
  nameOf: (proposal: Proposal) => string;
  /** What the chosen one does. */
  rows: readonly Param[];
  isLoading: boolean;
  /** Nobody has told whether there are any. */
  hasFailed: boolean;
  /** Said where the exchange proposes nothing: what else can be done. */
  none: string;
  onChoose: (proposal: Proposal) => void;
  onRetry: () => void;
}

/** In place of a proposal. */
export const NoProposal = ({ text, hasFailed, onRetry }: NoneProps) => {
  const style = useStyle(styles);
  const st = useStr();
  return (
    <View style={style.none}>
      <Text style={style.text}>{hasFailed ? st('bot_create_proposals_failed') : text}</Text>
      <VButton text={st('common_try_again')} onPress={onRetry} />
    </View>
  );
};

/** Settings that the exchange proposes for a new bot, one of which is chosen. */
export const Proposals = <Proposal extends object>(props: Props<Proposal>) => {
  const { proposals, chosen, nameOf, rows, isLoading, hasFailed, none, onChoose, onRetry } = props;
  const style = useStyle(styles);
  if (!chosen && !isLoading)
    return (
      <View style={style.place}>
        <NoProposal text={none} {...{ hasFailed, onRetry }} />
      </View>
    );
  return (
    <View style={style.card}>
      {!chosen && <View style={style.names} />}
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
  /** As high as the bar with their names. */
  names: { height: 36, borderRadius: corner.control, backgroundColor: t.bgSub },
  /** About as high as a proposal: what failed is asked again now and then, and the form below stays where it is. */
  place: { minHeight: 190, justifyContent: 'center' },
  none: { alignItems: 'center', gap: 12, paddingVertical: 16 },
  text: { ...font.body, textAlign: 'center', color: t.secondary },
}));
