import { $st } from '@/base/texts/translate';
import { listActions } from '@/bot/screens/change/actions/listActions';
import { showActions } from '@/component/sheet/showActions';

/** Opens what can be done to several bots at a time. */
export const showListActions = () => showActions($st('bot_list_actions'), listActions());
