/*
 * Edits the part of a copy's settings that concerns following a lead trader. It keeps no state:
 * values come from `choice`, each control hands the changed field to `onChange`, and the owner
 * passes the result back in. The follow mode isn't stored on its own but read from `onceAmount`,
 * so clearing that field is what switches the mode.
 */
import { StyleSheet, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import type { CopyChoice } from '@/bot/copy/copyRequest';
import type { Strategy } from '@/bot/copy/runningStrategies';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { OptionRow } from '@/bot/screens/create/components/OptionRow';
import { SwitchRow } from '@/bot/screens/create/components/SwitchRow';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { AutoCopyBotStrategyList } from './AutoCopyBotStrategyList';

interface Props {
  choice: CopyChoice;
  /**
   * `part` holds the changed field alone, so the owner has to merge it into the current choice. A
   * merge must not skip undefined values: `{ onceAmount: undefined }` is how the user returns to
   * the ratio mode.
   */
  onChange: (part: Partial<CopyChoice>) => void;
  /** Current strategies of the leader. */
  leaderStrategies: readonly Strategy[];
  coin: string;
  precision: number;
  /** Error text of the amount per strategy. */
  problem?: string;
}

/** Settings for following a lead trader: the amount per strategy, and which running strategies to join. */
export const FollowFields = ({ choice, onChange, leaderStrategies, coin, precision, problem }: Props) => {
  const st = useStr();
  // `onceAmount`: investment per strategy, or undefined to distribute the total investment in the same proportion as the leader.
  const { onceAmount, strategies: selectedIds = [] } = choice;
  // An empty `onceAmount` already means "fixed": choosing that mode sets '' so that the input
  // appears, and choosing it again keeps an amount such as "50". Going back to the ratio discards
  // it. The switch is on as soon as one strategy is selected. With one of three selected,
  // switching it off clears the selection, and switching it on again selects all three.
  return (
    <View style={styles.fields}>
      <OptionRow
        title={st('copy_bot_trade_follow_params_mode')}
        value={onceAmount === undefined ? 'ratio' : 'fixed'}
        options={[
          {
            value: 'ratio',
            title: st('copy_bot_trade_follow_params_mode_ratio'),
            text: st('copy_follow_ratio_text'),
          },
          {
            value: 'fixed',
            title: st('copy_bot_trade_follow_once_fixed_amount'),
            text: st('copy_follow_fixed_text'),
          },
        ]}
        onChange={(mode) => onChange({ onceAmount: mode === 'fixed' ? (onceAmount ?? '') : undefined })}
      />
      {onceAmount !== undefined && (
        <>
          <TradeInputV2
            label={st('copy_bot_trade_follow_params_mode_once_amount')}
            value={onceAmount}
            onTextChanged={(text) => onChange({ onceAmount: text })}
            precision={precision}
            suffix={coin}
            isError={problem !== undefined}
          />
          <FieldProblem text={problem} />
        </>
      )}
      {leaderStrategies.length > 0 && (
        <SwitchRow
          title={st('copy_bot_running_strategy')}
          text={st('copy_running_text')}
          value={selectedIds.length > 0}
          onChange={(isOn) => onChange({ strategies: isOn ? leaderStrategies.map(({ id }) => id) : [] })}
        />
      )}
      <AutoCopyBotStrategyList
        strategies={leaderStrategies}
        selectedIds={selectedIds}
        hasFixedAmount={onceAmount !== undefined}
        onChange={(ids) => onChange({ strategies: ids })}
      />
    </View>
  );
};

const styles = StyleSheet.create({
  fields: { gap: 8 },
});
