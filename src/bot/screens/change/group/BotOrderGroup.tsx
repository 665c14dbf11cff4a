import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { saveGroup } from '@/bot/change/group/botGroups';
import { canBeGrouped, groupProblem } from '@/bot/change/group/joiningRules';
import { useBotList } from '@/bot/list/botList';
import { botOrders, useBotOrder } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { BotCard } from '@/bot/screens/card/BotCard';
import { botNameOf } from '@/bot/views/botName';
import { useBusy, useFormKey } from '@/change/busy';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormField } from '@/component/form/FormField';
import { PagedList } from '@/component/list/PagedList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';

const runningBots = { status: 'running', orderType: 'all', orderPairType: 'all' } as const;

interface Props {
  /** The group to change. Undefined for a new one. */
  group?: ExchangeOrder;
  onDone: () => void;
}

const GroupForm = ({ group, onDone }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const [name, setName] = useState(group?.exchangeGroupOrder?.name ?? '');
  const [selected, setSelected] = useState<readonly string[]>(
    () =>
      group?.exchangeGroupOrder?.group_sub_order_types.flatMap(({ hm_order_id }) => hm_order_id ?? []) ?? [],
  );
  // This list excludes bots that belong to a group, so the members are loaded separately.
  const ungroupedBots = useBotList(runningBots);
  const members = useBotList({ ...runningBots, groupId: group?.id }, group !== undefined);
  const lists = group ? [members, ungroupedBots] : [ungroupedBots];
  const isBusy = useBusy('bot/group');
  const botIds = [...new Set(lists.flatMap(({ listData = [] }) => listData))];
  const bots = botIds.flatMap((id) => botOrders.get(id) ?? []).filter(canBeGrouped);
  const areAllLoaded = lists.every(({ listData }) => listData);
  // Both lists as a single one, with the members first.
  const list = {
    ...ungroupedBots,
    // Undefined while loading: an empty list would say that there are no bots.
    listData: areAllLoaded || bots.length ? bots : undefined,
    error: lists.find(({ error }) => error)?.error,
    refreshing: lists.some(({ refreshing }) => refreshing),
    loading: lists.some(({ loading }) => loading),
    hasMore: lists.some(({ hasMore }) => hasMore),
    refresh: () => Promise.all(lists.map(({ refresh }) => refresh())),
    loadMore: () => {
      for (const { loadMore } of lists) loadMore();
    },
  };
  // `canBeGrouped` excludes types that no group accepts. Other bots are always listed: if one can't join, a tap shows the reason.
  const toggle = (id: string, rejectionReason: string | undefined) => {
    if (rejectionReason) toast(rejectionReason);
    else
      setSelected(
        selected.includes(id) ? selected.filter((selectedId) => selectedId !== id) : [...selected, id],
      );
  };
  const save = async () => {
    const existingMembers = group?.exchangeGroupOrder?.group_sub_order_types ?? [];
    const order_list = selected.flatMap((id) => {
      // Members may be on pages that haven't been loaded.
      const type =
        botOrders.get(id)?.orderType ??
        existingMembers.find(({ hm_order_id }) => hm_order_id === id)?.hm_order_type;
      return type ? [{ hm_order_id: id, hm_order_type: type }] : [];
    });
    const { status } = await saveGroup({ name: name.trim(), order_list }, group);
    if (status === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={st(group ? 'bot_group_change' : 'bot_group_title')}
      onClose={onDone}
      isFixed
      actions={[
        {
          text: st('bot_group_save', { count: selected.length }),
          disabled: !selected.length || !name.trim() || isBusy,
          onPress: () => void save(),
        },
      ]}
    >
      <FormField label={st('bot_group_name')} value={name} onChange={setName} />
      <View style={style.list}>
        <PagedList
          list={list}
          emptyState={st('future_no_data')}
          extraData={selected}
          // The members of the group load later, and are inserted above the others.
          maintainVisibleContentPosition={{ disabled: true }}
          keyExtractor={({ id }) => id}
          renderItem={({ item: bot }) => {
            const isSelected = selected.includes(bot.id);
            return (
              <TouchableOpacity
                role="checkbox"
                aria-checked={isSelected}
                aria-label={botNameOf(bot)}
                onPress={() => toggle(bot.id, groupProblem(bot))}
                style={[style.bot, isSelected && style.selected]}
              >
                <BotCard id={bot.id} layout="choice" />
              </TouchableOpacity>
            );
          }}
        />
      </View>
    </SheetFrame>
  );
};

/** Creates or changes a group: its name, and the running bots that belong to it. */
export default function BotOrderGroup({ group, onDone }: Props) {
  const latest = useBotOrder(group?.id ?? '');
  const formKey = useFormKey('bot/group');
  const [formKeyAtOpening] = useState(formKey);
  // The form keeps the group as it was first displayed: `saveGroup` compares that with the server's, and is rejected if another
  // device has changed the group. `formKey` then changes, and the form opens again with the latest group.
  const hasChangedElsewhere = formKey !== formKeyAtOpening;
  return <GroupForm key={formKey} group={hasChangedElsewhere ? (latest ?? group) : group} onDone={onDone} />;
}

const styles = createStyles((t) => ({
  list: { flex: 1, marginTop: 12 },
  // The radius is that of the card, plus the width of the border.
  bot: { marginBottom: 8, borderWidth: 1, borderRadius: 13, borderColor: 'transparent' },
  selected: { borderColor: t.accent },
}));
