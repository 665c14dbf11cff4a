import { $st } from '@/base/texts/translate';
import { listActions } from '@/bot/screens/change/actions/listActions';
import { showActions } from '@/component/sheet/showActions';

/** Opens actions that apply to several bots. */
export const showListActions = () => showActions($st('bot_list_actions'), listActions());
