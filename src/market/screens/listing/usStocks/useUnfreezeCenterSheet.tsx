import { openSheet } from '@/component/sheet/appSheet';
import { FilterConstants } from '@/market/listing/stockFilters';
import { type FilterChoice, FilterView } from './FilterView';

const filtersPerRow = 2;
const rowHeight = 52;
const maxHeight = 600;

/** Returns a function that opens the filters for US stock tokens. */
export const useUnfreezeCenterSheet = ({ dataList, ...choice }: FilterChoice) => {
  return () => {
    const options = [FilterConstants.ALL, ...dataList];
    openSheet(<FilterView {...choice} dataList={options} />, [
      Math.min(Math.ceil(options.length / filtersPerRow) * rowHeight + 80, maxHeight),
    ]);
  };
};
