import { $st } from '@/base/texts/translate';
import { showActions } from '@/component/sheet/showActions';
import { listActions } from '@/bot/screens/change/actions/listActions';

/** Opens what can be done to several bots at a time. */
export const showListActions = () => showActions($st('bot_list_actions'), listActions());
