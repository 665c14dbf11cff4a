import { appSheet } from '@/component/sheet/appSheet';
import { useQuery } from '@/network/query/useQuery';
import { travelRuleName } from '@/wallet/travelRule/travelRule';
import { TravelRuleEditNameEnSheet } from './TravelRuleEditNameEnSheet';

/** The user's own name, which large deposits require; empty if missing, `undefined` until loaded. `edit` opens its form. */
export const useTravelRuleName = () => {
  const { data } = useQuery(travelRuleName);
  const { first_name_en = '', last_name_en = '' } = data ?? {};
  const edit = () =>
    appSheet.push({
      content: (
        <TravelRuleEditNameEnSheet name={{ first_name_en, last_name_en }} onClose={appSheet.dismissAll} />
      ),
    });
  return { name: data && `${first_name_en} ${last_name_en}`.trim(), edit };
};
