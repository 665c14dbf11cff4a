import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { purchaseIntervals } from '@/bot/orders/intervals';
import {
  getMomentumPeriodItems,
  getMomentumThresholdRorItems,
  getThresholdRatioItems,
} from '@/bot/rebalance/options';
import { isRuleComplete, type RebalanceRule, withRanksFor } from '@/bot/rebalance/rule';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { IntervalRow } from '@/bot/screens/create/components/IntervalRow';
import { OptionRow } from '@/bot/screens/create/components/OptionRow';
import { SwitchRow } from '@/bot/screens/create/components/SwitchRow';
import { SmartRebalanceMode, SRMomentumSubtype } from '@/bot/terms';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { ShareInput } from './ShareInput';

/** In the order of the tabs in `MomentumFields`. */
const momentums = [SRMomentumSubtype.momentum_periodic, SRMomentumSubtype.momentum_threshold] as const;
/** Intervals in seconds for periodic rebalancing. The server requires at least one hour. */
export const basketPeriods = purchaseIntervals.filter((seconds) => seconds >= 3600);

interface Props {
  rule: RebalanceRule;
  onChange: (rule: RebalanceRule) => void;
  /** Number of coins. */
  count: number;
  /** Shows incomplete values as errors. */
  isSubmitted: boolean;
}

type FieldProps = Omit<Props, 'onChange'> & { change: (part: Partial<RebalanceRule>) => void };

/**
 * Fields for the mode "momentum": the bot ranks its coins by how much they have risen, and each rank has a share. It does so after
 * each period, once the bot has reached a minimum return, or when both are true (`isForProfit`).
 */
const MomentumFields = ({ rule, change, count, isSubmitted }: FieldProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const isPeriodic = rule.momentum === SRMomentumSubtype.momentum_periodic;
  // Only the shares by rank can be incomplete. The other fields always have a value.
  const isInvalid = isSubmitted && !isRuleComplete(rule, count);
  return (
    <>
      <SliderTopBar
        items={[{ title: st('rebalance_mode_periodic') }, { title: st('rebalance_momentum_threshold') }]}
        index={isPeriodic ? 0 : 1}
        onSelected={(index) => change({ momentum: momentums[index] })}
      />
      {isPeriodic && (
        <>
          <OptionRow
            title={st('rebalance_period')}
            options={getMomentumPeriodItems()}
            value={rule.momentumPeriod}
            onChange={(momentumPeriod) => change({ momentumPeriod })}
          />
          <SwitchRow
            title={st('rebalance_for_profit')}
            value={rule.isForProfit}
            onChange={(isForProfit) => change({ isForProfit })}
          />
        </>
      )}
      {/* Minimum return since the last rebalancing. */}
      {(!isPeriodic || rule.isForProfit) && (
        <OptionRow
          title={st('rebalance_ror')}
          options={getMomentumThresholdRorItems()}
          value={rule.ror}
          onChange={(ror) => change({ ror })}
        />
      )}
      <Text style={style.text}>{st('rebalance_ranks')}</Text>
      {rule.ranks.map((percent, i) => {
        const rank = String(i + 1);
        return (
          <View key={rank} style={style.rank}>
            <Text style={style.place}>{rank}</Text>
            <ShareInput
              label={st('rebalance_rank', { rank })}
              percent={percent}
              onChange={(text) => change({ ranks: rule.ranks.with(i, text) })}
            />
          </View>
        );
      })}
      {isInvalid && (
        <View style={style.wrong}>
          <FieldProblem text={st('rebalance_not_whole')} />
        </View>
      )}
    </>
  );
};

/**
 * Selects when a rebalancing bot trades. It holds several coins, each with a share of the investment, and restores these shares
 * when prices have changed them.
 */
export const RuleFields = ({ rule, onChange, count, isSubmitted }: Props) => {
  const st = useStr();
  // `withRanksFor` resets the shares by rank if their number differs from that of the coins.
  const change = (changes: Partial<RebalanceRule>) => onChange(withRanksFor({ ...rule, ...changes }, count));
  return (
    <View>
      <OptionRow
        title={st('rebalance_when')}
        options={[
          // Each value except "none" is a `SmartRebalanceMode`. `modeOf` turns any other value into "none".
          { value: 'threshold', title: st('rebalance_mode_threshold') },
          { value: 'periodic', title: st('rebalance_mode_periodic') },
          { value: 'momentum', title: st('rebalance_mode_momentum') },
          { value: 'none', title: st('rebalance_mode_none') },
        ]}
        value={rule.mode}
        onChange={(mode) => change({ mode: modeOf(mode) })}
      />
      {rule.mode === SmartRebalanceMode.threshold && (
        <OptionRow
          title={st('rebalance_threshold')}
          options={getThresholdRatioItems()}
          value={rule.threshold}
          onChange={(threshold) => change({ threshold })}
        />
      )}
      {rule.mode === SmartRebalanceMode.periodic && (
        <IntervalRow
          title={st('rebalance_period')}
          intervals={basketPeriods}
          value={rule.period}
          onChange={(period) => change({ period })}
        />
      )}
      {rule.mode === SmartRebalanceMode.momentum && (
        <MomentumFields {...{ rule, change, count, isSubmitted }} />
      )}
    </View>
  );
};

const modeOf = (text: string): RebalanceRule['mode'] =>
  Object.values(SmartRebalanceMode).find((mode) => mode === text) ?? 'none';

const styles = createStyles((t) => ({
  text: { flexShrink: 1, ...font.body, color: t.secondary },
  rank: { flexDirection: 'row', alignItems: 'center', marginTop: 8 },
  place: { width: 24, ...font.body, color: t.secondary },
  wrong: { marginTop: 8 },
}));
