/*
 * Turns the `activity` in `botParams` into a form whose settings the user only reads. Its
 * direction, range and leverage go to `PresetGridForm` as the shape, and the rows repeat them.
 * `bonus_task_id` decides who pays: with an id, `collectBonus` becomes the `collect` step of the
 * payment.
 */
import { useStr } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { CampaignCountdown } from './CampaignCountdown';
import { collectBonus } from './collectBonus';
import { PresetGridForm } from './PresetGridForm';
import { showCampaignRules } from './showCampaignRules';

/** Form for a futures grid with all settings preset by a campaign. */
export default function RiskLessForm(props: BotFormProps) {
  const st = useStr();
  const { activity } = props.params.botParams ?? {};
  // Stays after `useStr`, since hooks must run in every render, and before `activity` is
  // destructured, which would throw on undefined.
  if (!activity) return <EmptyComponent text={st('risk_less_order_not_start')} style={{ paddingTop: 96 }} />;
  // `end_time` is `NaN` for a campaign without an end.
  const { trend, leverage, range, quote_investment, bonus_task_id, copy_type, copy_from, end_time } =
    activity;
  // `NaN > 0` is false, so a campaign without an end gets no countdown. A bare `end_time &&` would
  // pass the `NaN` itself to React as a child.
  return (
    <PresetGridForm
      {...props}
      shape={{ tab: trend, range, leverage, gridType: 'arithmetic' }}
      // Campaigns without a bonus only preset the settings.
      payment={
        bonus_task_id === undefined
          ? { by: 'user', amount: quote_investment }
          : { by: 'campaign', amount: quote_investment, collect: () => collectBonus(bonus_task_id) }
      }
      copied={{ copyType: copy_type, copyFrom: copy_from }}
    >
      <ParamsList
        data={[
          { title: st('futures_grid_direction'), value: st(`futures_grid_${trend}`) },
          { title: st('bot_grid_confirm_count'), value: range.row },
          { title: st('bot_leverage_title'), value: `${leverage}x` },
        ]}
      />
      <LinkRow text={st('risk_less_order_desc_title')} onPress={() => showCampaignRules(activity)} />
      {end_time > 0 && <CampaignCountdown until={end_time} />}
    </PresetGridForm>
  );
}
