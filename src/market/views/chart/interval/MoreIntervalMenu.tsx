import type { StyleProp, ViewStyle } from 'react-native';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import type { Interval } from '@/market/chart/Interval';
import { IntervalOptView } from './IntervalOptView';
import type { MoreButtonProps } from './moreButton';
import { MoreIntervalButton } from './MoreIntervalButton';

interface Props extends MoreButtonProps {
  style?: StyleProp<ViewStyle>;
  onItemSelected: (interval: Interval) => void;
  /** Opens the page where the user selects the interval tabs above charts. Needed unless `canChangeDefault` is false. */
  navigation?: { navigate: (route: 'DefaultAreaSetting', params: { interval: Interval }) => void };
  /** Shows a link to that page in the sheet. */
  canChangeDefault?: boolean;
}

/** Button that opens a sheet with all intervals. */
export const MoreIntervalMenu = ({
  onItemSelected,
  navigation,
  canChangeDefault = true,
  ...button
}: Props) => {
  const { interval } = button;
  const open = () =>
    openSheet(
      <IntervalOptView
        from="interval_more"
        canChangeDefault={canChangeDefault}
        interval={interval}
        onItemSelected={(selectedInterval) => {
          onItemSelected(selectedInterval);
          appSheet.dismiss();
        }}
        onChangeDefault={() => {
          appSheet.dismiss();
          navigation?.navigate('DefaultAreaSetting', { interval });
        }}
      />,
    );
  return <MoreIntervalButton {...button} onPresentMenu={open} />;
};
