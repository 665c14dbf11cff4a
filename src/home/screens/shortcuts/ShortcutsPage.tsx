import ChartLine from 'lucide-react-native/icons/chart-line';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { goBack, navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useFormKey } from '@/change/busy';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { SettingItem } from '@/component/row/SettingItem';
import { HomeQuickEdit } from './edit/HomeQuickEdit';
import { HomeGridItem } from './HomeGridItem';
import { QuickFeatureGroup } from './QuickFeatureGroup';
import { defaultShortcuts, maxShortcuts, selectVisibleShortcuts } from './shortcutKeys';
import {
  shortcutsLockKey,
  usePostHomeQuickAccessData as useSaveShortcuts,
} from './usePostHomeQuickAccessData';
import { useVisibleShortcuts } from './useVisibleShortcuts';

const Shortcuts = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // `savedKeys` are the user's own selection, `visibleKeys` those on the home page. Both are undefined while loading.
  const { groups, availableKeys, savedKeys, visibleKeys } = useVisibleShortcuts();
  const { loading, postAccessData: saveShortcuts } = useSaveShortcuts();
  // Undefined until the user starts editing.
  const [selectedKeys, selectKeys] = useState<readonly string[]>();
  // Saved shortcuts when editing began. Saving fails if another device has changed them since.
  const [keysBeforeEditing, setKeysBeforeEditing] = useState<readonly string[]>([]);
  // Shortcuts can be in several groups. Lists them only in the first one.
  const distinctGroups = groups.map(({ title, items }, index) => {
    const earlierKeys = new Set(groups.slice(0, index).flatMap((group) => group.items.map(({ key }) => key)));
    return { title, items: items.filter(({ key }) => !earlierKeys.has(key)) };
  });
  const save = (keys: readonly string[]) =>
    void saveShortcuts({ kingkong_config: keys.map((tag) => ({ tag })) }, keysBeforeEditing, goBack);
  const edit = () => {
    setKeysBeforeEditing(savedKeys ?? []);
    // Unlike the saved shortcuts, the visible ones include those that are promoted.
    selectKeys(visibleKeys);
  };
  return (
    <View style={style.page}>
      <PageHeader
        title={st(selectedKeys ? 'home_shortcuts_edit' : 'home_shortcuts')}
        end={
          visibleKeys && !selectedKeys ? (
            <TouchableOpacity aria-label={st('home_shortcuts_edit')} onPress={edit} style={style.edit}>
              <SlidersHorizontal size={20} color={accent} />
            </TouchableOpacity>
          ) : undefined
        }
      />
      <ScrollView contentContainerStyle={style.content}>
        {selectedKeys ? (
          <>
            <Text style={style.hint}>{st('home_shortcuts_hint', { count: maxShortcuts })}</Text>
            <HomeQuickEdit
              groups={distinctGroups}
              selectedKeys={selectedKeys}
              maxCount={maxShortcuts}
              onChange={selectKeys}
              // Resets to the default shortcuts. `[]`: without promoted ones.
              onReset={() => selectKeys(selectVisibleShortcuts(defaultShortcuts, [], availableKeys))}
            />
          </>
        ) : (
          <>
            {distinctGroups.map(({ title, items }) => (
              <QuickFeatureGroup key={title} title={title} items={items}>
                {({ title: name, icon, badge, action }) => (
                  <HomeGridItem title={name} icon={icon} badge={badge} action={action} />
                )}
              </QuickFeatureGroup>
            ))}
            <View style={style.tools}>
              <SettingItem
                icon={ChartLine}
                title={st('home_shortcuts_tools')}
                noDivider
                onPress={() => navigate('ToolsPage')}
              />
            </View>
          </>
        )}
      </ScrollView>
      {selectedKeys && (
        <PageFooter>
          <VButton
            type={VButtonType.primary}
            text={st('word_save')}
            loading={loading}
            onPress={() => save(selectedKeys)}
          />
        </PageFooter>
      )}
    </View>
  );
};

/** Lists all shortcuts, and lets the user choose those of the home page. */
export default function ShortcutsPage() {
  // The key changes if saving fails because of another device, so that the page starts again with the current shortcuts.
  return <Shortcuts key={useFormKey(shortcutsLockKey)} />;
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  edit: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
  content: { paddingBottom: 24 },
  tools: { marginTop: 24 },
  hint: { marginHorizontal: 16, marginTop: 12, ...font.body, color: t.secondary },
}));
