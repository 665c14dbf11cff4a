/*
 * Opens a sheet with the rules of a campaign and, if it is limited, its period.
 * `showCampaignRules` can be called from a press handler, so it takes its own texts from `$st`,
 * while the content is a component that can use hooks.
 */
import { Text, View } from 'react-native';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { RiskLessConfig } from '@/bot/create/preset/riskLessActivity';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { DateUtils } from '@/network/date/DateUtils';

/**
 * Only the two times are required, so the forms can pass their whole campaign, whether it is a
 * single grid or a hedge.
 */
type Period = Pick<RiskLessConfig, 'start_time' | 'end_time'>;

const timeText = (time: number) => DateUtils.dateFormatter(time, 'YEAR_MINUTE');

const CampaignRules = ({ start_time, end_time }: Period) => {
  const st = useStr();
  const style = useStyle(styles);
  // The sentence names both times, so one valid limit isn't enough: if either is `NaN`, its
  // comparison is false and only the two general rules remain.
  return (
    <View style={style.rules}>
      {
        // Both are `NaN` for a campaign without a limit.
        start_time > 0 && end_time > 0 && (
          <Text style={style.text}>
            {st('risk_less_order_desc_content1', { start: timeText(start_time), end: timeText(end_time) })}
          </Text>
        )
      }
      <Text style={style.text}>{st('risk_less_order_desc_content2')}</Text>
      <Text style={style.text}>{st('risk_less_order_desc_content3')}</Text>
    </View>
  );
};

/** Shows period and rules of a campaign that offers a preset futures grid. */
export const showCampaignRules = (period: Period) =>
  showDialog(presentInSheet(), ({ close }) => (
    <SheetFrame
      title={$st('risk_less_order_desc_title')}
      actions={[{ text: $st('got_it_title'), onPress: close }]}
    >
      <CampaignRules {...period} />
    </SheetFrame>
  ));

const styles = createStyles((t) => ({
  rules: { gap: 8 },
  text: { ...font.body, color: t.accent },
}));
