import { openSheet } from '@/component/sheet/appSheet';
import { FilterConstants } from '@/market/listing/stockFilters';
import { type FilterChoice, FilterView } from './FilterView';

/** Returns a function that opens the filters for US stock tokens. Despite its name, it has nothing to do with frozen coins. */
export const useUnfreezeCenterSheet = ({ dataList, ...choice }: FilterChoice) => {
  return () => {
    const options = [FilterConstants.ALL, ...dataList];
    openSheet(<FilterView {...choice} dataList={options} />);
  };
};
