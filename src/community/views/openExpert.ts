import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

/** Opens the page of an expert. Other users have no page, and the servers don't send their ids. */
export const openExpert = (kolUserId: string | undefined) => {
  if (kolUserId) navigate('KolPage', { kolUserId });
  else toast($st('only_kol_has_own_profile'));
};
