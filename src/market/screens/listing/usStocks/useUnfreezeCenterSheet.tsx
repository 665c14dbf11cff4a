import { StackBottomSheetType, useAppSheet } from '@/component/sheet/appSheet';
import { type FilterChoice, FilterView } from './FilterView';
import { FilterConstants } from '../../../listing/stockFilters';

const perRow = 2;
const rowHeight = 52;
const tallest = 600;

/** Gives the way to open the filters of US-stock tokens. */
export const useUnfreezeCenterSheet = ({ dataList, ...choice }: FilterChoice) => {
  const appSheet = useAppSheet();
  return () => {
    const options = [FilterConstants.ALL, ...dataList];
    appSheet.present(
      StackBottomSheetType.custom,
      <FilterView {...choice} dataList={options} appSheet={appSheet} />,
      [Math.min(Math.ceil(options.length / perRow) * rowHeight + 80, tallest)],
    );
  };
};
