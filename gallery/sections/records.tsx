/*
 * Shows how records, figures and lists of rows look, including their empty, failed, loading and
 * unknown states. The page keeps no state of its own: handlers answer with a toast, so a press can
 * be seen to work without changing data. `Fills` turns one paged list into three variants, which
 * become the tabs of `ListTabs`. The visibility example connects `RowVisibility`, the list and
 * `TrackedRow` through the same row keys.
 */
import { FlashList } from '@shopify/flash-list';
import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import Pencil from 'lucide-react-native/icons/pencil';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet, Text, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { ActionRow } from '@/component/button/ActionRow';
import { LinkCard, LinkCardName } from '@/component/button/LinkCard';
import { ShareButton } from '@/component/button/ShareButton';
import { VButton } from '@/component/button/VButton';
import { SectionTitle } from '@/component/layout/SectionTitle';
import { PagedRows } from '@/component/list/PagedRows';
import { RowVisibility, useIsRowVisible } from '@/component/list/rowVisibility';
import { FigureGrid } from '@/component/row/FigureGrid';
import { ParamsList } from '@/component/row/ParamsList';
import { RecordCard } from '@/component/row/RecordCard';
import { showActions } from '@/component/sheet/showActions';
import { ListTabs } from '@/component/tabs/ListTabs';
import { toast } from '@/component/toast/toast';
import { Example, Examples } from '../GalleryPage';
import { shortText } from '../samples';

/**
 * Months count from zero in `Date.UTC`, so 4 is May. A fixed moment at noon UTC, rather than the
 * current time, keeps the examples the same on each visit.
 */
const time = Date.UTC(2026, 4, 1, 12);
/**
 * Stands in wherever a press needs an answer. It is also the `refetch` of the paged lists, so a
 * retry shows the toast but leaves the failed list failed.
 */
const open = () => toast('Opened');

/**
 * Passes on the two things that tell the states apart: `rows` and `error`. An empty array means
 * loaded with nothing in it, while missing rows mean that nothing has been loaded. The titles
 * double as React keys, so they must differ within a list.
 */
const Fills = ({ rows, error }: { rows?: readonly string[]; error?: unknown }) => (
  <PagedRows isSection rows={rows} list={{ error, refetch: open }} emptyState="No fills yet">
    {(title) => <RecordCard key={title} title={title} time={time} />}
  </PagedRows>
);
/**
 * `ListTabs` receives components rather than elements, so the variants are defined at module
 * level. Written inline, they would be new component types on each render, and their rows would be
 * mounted again.
 */
const Filled = () => <Fills rows={['Buy 0.5 BTC', 'Sell 0.2 BTC']} />;
const Empty = () => <Fills rows={[]} />;
/**
 * Leaves `rows` out instead of passing an empty array, so the failure is not mistaken for a list
 * without fills.
 */
const Failed = () => <Fills error={new Error('Rejected')} />;

/**
 * Gives 'Row 1' to 'Row 20', as `place` starts at 0. The same strings are the keys of
 * `RowVisibility`, the data of the list and the names that rows ask about. If one of these used
 * other strings, a row could not be matched with its visibility.
 */
const rowKeys = Array.from({ length: 20 }, (_, place) => `Row ${place + 1}`);
/**
 * A component of its own because hooks may not be called in the plain `renderItem` function. It
 * has to be rendered inside `RowVisibility`, whose keys include its name.
 */
const TrackedRow = ({ name }: { name: string }) => {
  // Looked up by name, not by position, because FlashList reuses a mounted row for another item
  // and then passes a different name. The filled circle stands for visible, the hollow one for not
  // visible.
  const isVisible = useIsRowVisible(name);
  return (
    <Text style={[styles.tracked, { color: useTheme().accent }]}>{`${name} ${isVisible ? '●' : '○'}`}</Text>
  );
};

export default function Records() {
  // `accent` is given to each bare text, because the theme does not colour a plain React Native
  // `Text` by itself. `fill` is the background of the card.
  const { accent, fill } = useTheme();
  // Some entries are there for their gaps: a parameter without a value, one that is loading, and a
  // record whose time is NaN instead of a number. In the visibility example `listProps` is spread
  // first, so the data, keys and renderer given here take precedence over props of the same name.
  return (
    <Examples>
      <Example name="ParamsList">
        <ParamsList
          data={[
            { title: 'Price', value: '61,234.50 USDT' },
            { title: 'Profit', value: '+12.30 USDT', tone: 'rise' },
            { title: 'Fee', explanation: shortText, value: '0.1%' },
            { title: 'Unknown' },
            { title: 'Updating', isLoading: true },
          ]}
        />
      </Example>
      <Example name="FigureGrid">
        <FigureGrid
          figures={[
            { title: 'Invested', value: '1,000 USDT' },
            { title: 'Profit', value: '+12.30', onAsk: open },
            { title: 'Grids', value: '20' },
            { title: 'Running', value: '12 d' },
          ]}
        />
      </Example>
      <Example name="RecordCard">
        <RecordCard title="Deposit" time={time} value={<Text style={{ color: accent }}>Completed</Text>}>
          <ParamsList data={[{ title: 'Amount', value: '0.5 BTC' }]} />
        </RecordCard>
        <RecordCard title="Without a time" time={Number.NaN} />
      </Example>
      <Example name="PagedRows, ListTabs">
        <ListTabs
          first="filled"
          // Titles are ids of texts.
          lists={[
            { key: 'filled', title: 'word_filled', List: Filled },
            { key: 'empty', title: 'word_history', List: Empty },
            { key: 'failed', title: 'word_trades', List: Failed },
          ]}
        />
      </Example>
      <Example name="RowVisibility">
        <RowVisibility keys={rowKeys}>
          {(listProps) => (
            <View style={{ height: 120 }}>
              <FlashList
                {...listProps}
                data={rowKeys}
                keyExtractor={String}
                renderItem={({ item }) => <TrackedRow name={item} />}
              />
            </View>
          )}
        </RowVisibility>
      </Example>
      <Example name="SectionTitle">
        <SectionTitle title="Your bots" onPress={open} />
      </Example>
      <Example name="LinkCard, ShareButton">
        <LinkCard onPress={open} style={[styles.card, { backgroundColor: fill }]}>
          <LinkCardName style={{ color: accent }}>The whole card is a link</LinkCardName>
          <ShareButton isInline owner="Card" onPress={() => toast('Shared')} />
        </LinkCard>
        <View style={styles.row}>
          <ShareButton onPress={() => toast('Shared')} />
          <ShareButton />
        </View>
      </Example>
      <Example name="ActionRow, showActions">
        <ActionRow
          actions={[
            ['word_deposit', ArrowDownToLine, open],
            ['word_transfer', ArrowLeftRight, open],
          ]}
        />
        <VButton
          text="More actions"
          onPress={() =>
            showActions('Bot', [
              { key: 'delete', title: 'Delete', icon: Trash2, isFinal: true, run: () => toast('Deleted') },
              { key: 'rename', title: 'Rename', icon: Pencil, run: () => toast('Renamed') },
            ])
          }
        />
      </Example>
    </Examples>
  );
}

/**
 * The height of `tracked` decides how many rows fit: the list is 120 high, so 120 / 32 = 3.75 rows
 * show at once, and the twenty rows need 640. Scrolling is therefore required, which is what makes
 * the circles change.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  card: { flexDirection: 'row', justifyContent: 'space-between', padding: 16, borderRadius: 12 },
  tracked: { height: 32 },
});
