import { StyleSheet, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { CopyChoice } from '@/bot/copy/copyRequest';
import type { Strategy } from '@/bot/copy/runningStrategies';
import { hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { publishedKindName } from '@/bot/published/publishedBot';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { OptionRow } from '@/bot/screens/create/components/OptionRow';
import { SwitchRow } from '@/bot/screens/create/components/SwitchRow';
import { CheckBox } from '@/component/choice/CheckBox';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { pairText } from '@/market/pair/coinName';

interface Props {
  choice: CopyChoice;
  onChange: (part: Partial<CopyChoice>) => void;
  /** Current strategies of the leader. */
  running: readonly Strategy[];
  coin: string;
  precision: number;
  /** Error text of the amount per strategy. */
  problem?: string;
}

const isSide = (trend: string | undefined): trend is keyof typeof hedgeSideNames =>
  trend !== undefined && trend in hedgeSideNames;

/** Settings for following a lead trader: the amount per strategy, and which running strategies to join. */
export const FollowFields = ({ choice, onChange, running, coin, precision, problem }: Props) => {
  const st = useStr();
  const num = useNum();
  // `onceAmount`: investment per strategy, or undefined to distribute the total investment in the same proportion as the leader.
  // `strategies`: ids of the running strategies to join.
  const { onceAmount, strategies = [] } = choice;
  const nameOf = ({ type, base, quote, share, trend, leverage }: Strategy) =>
    [
      pairText({ base, quote }),
      st(publishedKindName(type)),
      isSide(trend) && st(hedgeSideNames[trend]),
      Number(leverage) > 0 && `${leverage}x`,
      // Share of the leader's funds that is invested in this strategy.
      num(share, { style: 'percent', precision: 0 }),
    ]
      .filter(Boolean)
      .join(' · ');
  const toggle = (id: string) =>
    onChange({
      strategies: strategies.includes(id)
        ? strategies.filter((selectedId) => selectedId !== id)
        : [...strategies, id],
    });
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
      {running.length > 0 && (
        <SwitchRow
          title={st('copy_bot_running_strategy')}
          text={st('copy_running_text')}
          value={strategies.length > 0}
          onChange={(isOn) => onChange({ strategies: isOn ? running.map(({ id }) => id) : [] })}
        />
      )}
      {running.map((strategy) => (
        <CheckBox
          key={strategy.id}
          checked={strategies.includes(strategy.id)}
          onPress={() => toggle(strategy.id)}
          label={nameOf(strategy)}
          style={styles.strategy}
        />
      ))}
    </View>
  );
};

const styles = StyleSheet.create({
  fields: { gap: 8 },
  strategy: { paddingVertical: 12 },
});
