import { type NavigationProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect } from 'react';
import { loadTexts } from '@/base/texts/loadTexts';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { textOf } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

const loadSheets = async () => {
  const [sheets] = await Promise.all([import('./bonusSheets'), loadTexts('rewards/views/bonusSheets')]);
  return sheets;
};

/** Opens what a link to the home page names: a bonus to collect, or a task that gives one. */
export const useHomePageBonusSheet = (isOff = false) => {
  const { params } = useRoute();
  const navigation = useNavigation<NavigationProp<Record<string, object | undefined>>>();
  const told = isRecord(params) ? params : {};
  const bonus_id = textOf(told.bonus_id);
  const task_id = textOf(told.bonus_task_id);
  useEffect(() => {
    if (isOff || (!bonus_id && !task_id)) return;
    // The sheet opens once, and the other one after it.
    navigation.setParams(bonus_id ? { bonus_id: undefined } : { bonus_task_id: undefined });
    const routeParams = bonus_id ? { bonus_id } : { bonus_task_id: task_id };
    const orgRouteInfo = { routeName: 'VELKOR', routeParams };
    void loadSheets().then(
      ({ showClaimSheet, showRegisterSheet }) => {
        if (bonus_id) showClaimSheet({ bonus_id, orgRouteInfo });
        else if (task_id) showRegisterSheet({ task_id, orgRouteInfo });
      },
      () => toast($st('view_failed')),
    );
  }, [bonus_id, task_id, isOff, navigation]);
};
