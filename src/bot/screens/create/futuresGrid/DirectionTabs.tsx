/*
 * Lets the user choose the direction of a futures grid and explains the one in effect. It keeps no
 * state: the tabs show `draft.tab`, and a tap is handed to `change` of the shared settings. With a
 * single direction there are no tabs, but the explanation remains.
 */
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotKind } from '@/bot/create/BotKind';
import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { reportTab } from './futuresGridReports';
import type { useFuturesGridSettings } from './useFuturesGridSettings';

const { long } = GridV4FuturesCreatedOrderTrendTab;

interface Props {
  kind: BotKind;
  settings: ReturnType<typeof useFuturesGridSettings>;
}

/** Tabs for the direction of the grid, such as "Rising", with an explanation of the selected one. */
export const DirectionTabs = ({ kind, settings }: Props) => {
  const { tabs, entered, draft, change, isFullyHedged } = settings;
  const { tab } = draft;
  const style = useStyle(styles);
  const st = useStr();
  // Each entry holds a name and the text key of its explanation. If no entry matches the draft,
  // there is no explanation to show.
  const [, explanation] = tabs.find(([name]) => name === tab) ?? [];
  return (
    <>
      {tabs.length > 1 && (
        <SliderTopBar
          items={tabs.map(([name]) => ({ title: st(`futures_grid_${name}`) }))}
          index={tabs.findIndex(([name]) => name === tab)}
          // Stops are reset, as they would be on the wrong side of the price.
          onSelected={(index) => {
            const selectedTab = tabs[index]?.[0] ?? long;
            // A tap on the selected tab must end here. Otherwise it would be reported as a choice
            // and clear the stops the user has entered.
            if (selectedTab === tab) return;
            reportTab(kind.key, selectedTab);
            change({ tab: selectedTab, takeProfit: undefined, stopLoss: undefined });
          }}
        />
      )}
      <ReplacedChoice chosen={st(`futures_grid_${entered.tab}`)} applied={st(`futures_grid_${tab}`)} />
      {explanation && (
        <Text style={style.note}>{st(isFullyHedged ? 'futures_grid_fully_hedging_does' : explanation)}</Text>
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  note: { ...font.label, color: t.secondary },
}));
