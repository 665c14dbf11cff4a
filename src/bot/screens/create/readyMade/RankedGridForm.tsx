import { useStr } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import { LeaderSettings } from '@/bot/screens/copy/LeaderSettings';
import { CopiedGridFields } from '@/bot/screens/create/grid/CopiedGridFields';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { StrategyInfoView } from './StrategyInfoView';
import { withStartReport } from './withStartReport';

/** Form to start a spot grid with the settings of another user's bot. */
export default function RankedGridForm(props: BotFormProps) {
  const st = useStr();
  // `rankedBot` is the other bot, `rankedReturn` its profit in the ranking from which the form was opened.
  const { rankedBot, rankedReturn } = props.params.botParams ?? {};
  if (!rankedBot) return <EmptyComponent text={st('copy_unknown')} style={{ paddingTop: 96 }} />;
  return (
    <CopiedGridFields
      {...props}
      // Adds an analytics event.
      start={withStartReport(props, 'spot_grid')}
      header={<StrategyInfoView bot={rankedBot} rankedReturn={rankedReturn} />}
      // Lists the other bot's settings, with a link to a form where the user can change them. "ratio_rank" marks a bot from that
      // form as a copy without profit share: its profit belongs to the user alone.
      footer={(amount) => (
        <LeaderSettings bot={rankedBot} amount={amount} copyType="ratio_rank" startsAs="newBot" />
      )}
    />
  );
}
