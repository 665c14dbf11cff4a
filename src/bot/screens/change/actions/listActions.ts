import FolderPlus from 'lucide-react-native/icons/folder-plus';
import HandCoins from 'lucide-react-native/icons/hand-coins';
import ListChecks from 'lucide-react-native/icons/list-checks';
import ListX from 'lucide-react-native/icons/list-x';
import { $st } from '@/base/texts/translate';
import { showCardFields } from '@/bot/screens/card/showCardFields';
import { showCloseSeveral, showBotGroup, showGridProfitReleaseAll } from '@/bot/screens/change/openers';
import type { SheetMenuItem } from '@/component/sheet/ActionsSheet';

/** Actions for several bots, from the header of the list. */
export const listActions = (): readonly SheetMenuItem[] => [
  { key: 'release', title: $st('bot_list_release'), icon: HandCoins, run: showGridProfitReleaseAll },
  { key: 'group', title: $st('bot_group_title'), icon: FolderPlus, run: showBotGroup },
  { key: 'cardFields', title: $st('card_fields_title'), icon: ListChecks, run: showCardFields },
  { key: 'close', title: $st('bot_close_several'), icon: ListX, isFinal: true, run: showCloseSeveral },
];
