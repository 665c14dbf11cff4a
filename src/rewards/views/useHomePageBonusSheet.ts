import { type NavigationProp, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect } from 'react';
import { loadTexts } from '@/base/texts/loadTexts';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { toOptionalText } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

const loadSheets = async () => {
  const [sheets] = await Promise.all([import('./bonusSheets'), loadTexts('rewards/views/bonusSheets')]);
  return sheets;
};

/** Opens the sheet that a link to the home page names: for a bonus, or for a task. `isDisabled`: the page isn't ready yet. */
export const useHomePageBonusSheet = (isDisabled = false) => {
  const { params } = useRoute();
  const navigation = useNavigation<NavigationProp<Record<string, object | undefined>>>();
  const linkParams = isRecord(params) ? params : {};
  const bonus_id = toOptionalText(linkParams.bonus_id);
  const task_id = toOptionalText(linkParams.bonus_task_id);
  useEffect(() => {
    if (isDisabled || (!bonus_id && !task_id)) return;
    // Removes one parameter, so that its sheet opens once. If there are two, the other sheet follows.
    navigation.setParams(bonus_id ? { bonus_id: undefined } : { bonus_task_id: undefined });
    const routeParams = bonus_id ? { bonus_id } : { bonus_task_id: task_id };
    // The page to which the user returns after a sign-in: "VELKOR" is the home page.
    const orgRouteInfo = { routeName: 'VELKOR', routeParams };
    void loadSheets().then(
      ({ showClaimSheet, showRegisterSheet }) => {
        if (bonus_id) showClaimSheet({ bonus_id, orgRouteInfo });
        else if (task_id) showRegisterSheet({ task_id, orgRouteInfo });
      },
      () => toast($st('view_failed')),
    );
  }, [bonus_id, task_id, isDisabled, navigation]);
};
