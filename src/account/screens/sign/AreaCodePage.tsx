/*
 * Lists countries as radio rows under a search field and hands the chosen one to the page that
 * opened it. The list is rebuilt on each render: sorted by translated name, the country of the IP
 * address moved to the top, then narrowed by the typed text. A tap on a row and the keyboard's
 * submit key both end in `choose`, which calls the opener's `onChoose` and then goes back. The
 * page keeps only the search text as state; the selection belongs to the opener and arrives as
 * `selectItem`.
 */
import { FlashList } from '@shopify/flash-list';
import Check from 'lucide-react-native/icons/check';
import Search from 'lucide-react-native/icons/search';
import { memo, useRef, useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { countryName, searchCountries, sortByName } from '@/account/regions/countryName';
import { type Country, getCountryList, ModuleScene } from '@/account/regions/getCountryList';
import { useIpLocation } from '@/base/ip/ipLocation';
import { goBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useEffectOnce } from '@/component/hooks/timing';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageHeader } from '@/component/page/PageHeader';

interface ItemProps {
  country: Country;
  name: string;
  /** Shows the area code. */
  hasAreaCode: boolean;
  /**
   * Sets the radio state, the bold name and the check mark together. The list compares country
   * codes, not objects, so a `selectItem` from another source still matches.
   */
  isSelected: boolean;
  onChoose: (country: Country) => void;
}

const CountryItem = memo(({ country, name, hasAreaCode, isSelected, onChoose }: ItemProps) => {
  const style = useStyle(styles);
  const { velkor } = useTheme();
  return (
    <TouchableOpacity
      role="radio"
      aria-checked={isSelected}
      onPress={() => onChoose(country)}
      style={style.item}
    >
      <Text numberOfLines={1} style={[style.name, isSelected && style.selected]}>
        {name}
      </Text>
      {hasAreaCode && <Text style={style.code}>{`+${country.phoneAreaCode}`}</Text>}
      {isSelected && <Check size={20} color={velkor} />}
    </TouchableOpacity>
  );
});

/** Selects a country by name or area code, for phone numbers and for forms that ask for a country of residence. */
export default function AreaCodePage() {
  // Without parameters, the empty object lets the destructuring below work: all countries are
  // listed and none is selected.
  const params = useParams('AreaCodePage') ?? {};
  // `moduleScene`: the kind of form that opened the page. The list of countries is the same for all, except that `canUseRus: false`
  // leaves out Russia.
  const { moduleScene = ModuleScene.all, canUseRus, selectItem, onChoose } = params;
  const st = useStr();
  const locale = useLocale();
  const style = useStyle(styles);
  const theme = useTheme();
  const { bottom } = useSafeAreaInsets();
  const search = useRef<TextInput>(null);
  const [text, setText] = useState('');
  const currentCountry = useIpLocation()?.country_code;
  // Gives 1 to the current country and 0 to the others. The sort is stable, so the rest stay in
  // name order: AU, AT, DE with DE as the current country becomes DE, AU, AT. While the location
  // is unknown, every country gets 0 and nothing moves.
  const priorityOf = ({ code }: Country) => Number(code === currentCountry);
  // Show the user's current country first.
  const all = sortByName(getCountryList(moduleScene, canUseRus), st, locale).toSorted(
    (a, b) => priorityOf(b) - priorityOf(a),
  );
  // Matches names as well as area codes: in English, both "jap" and "+81" find Japan.
  const countries = searchCountries(all, text, st);
  // Undefined if nothing matches, so the submit handler has to check it.
  const [firstCountry] = countries;
  const title = st('country_title');
  // Compliance forms ask for a country, not for a phone number.
  const hasAreaCodes = moduleScene !== ModuleScene.compliance;
  // Without area codes in the rows, the field is labelled with the plain page title.
  const searchText = hasAreaCodes ? st('country_search') : title;

  useEffectOnce(() => search.current?.focus());

  const choose = (country: Country) => {
    // Missing if the page was opened by its address.
    if (typeof onChoose === 'function') onChoose(country);
    // Comes after `onChoose`, because the callback may prepare for the return: the account field
    // adds a listener there for the focus event that going back triggers.
    goBack();
  };

  // `handled` lets the first tap on a row choose it while the keyboard is open, instead of only
  // closing the keyboard. The bottom padding adds 24 to the safe area, so an inset of 34 gives 58
  // and the last row can scroll clear of it.
  return (
    <View style={style.page}>
      <PageHeader title={title} />
      <View style={style.search}>
        <Search size={16} color={theme.secondarySub} />
        <TextInput
          ref={search}
          aria-label={searchText}
          placeholder={searchText}
          placeholderTextColor={theme.secondary}
          value={text}
          onChangeText={setText}
          autoCorrect={false}
          autoComplete="off"
          returnKeyType="done"
          onSubmitEditing={() => {
            // With an empty field, the submit key does nothing, or it would choose the top country
            // by accident. After "jap", it chooses Japan without a tap.
            if (text && firstCountry) choose(firstCountry);
          }}
          style={style.input}
        />
      </View>
      <View role="radiogroup" aria-label={title} style={style.list}>
        <FlashList
          data={countries}
          keyExtractor={({ code }) => code}
          extraData={selectItem?.code}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={{ paddingBottom: bottom + 24 }}
          renderItem={({ item }) => (
            <CountryItem
              country={item}
              name={countryName(item, st)}
              hasAreaCode={hasAreaCodes}
              isSelected={item.code === selectItem?.code}
              onChoose={choose}
            />
          )}
          ListEmptyComponent={
            <EmptyComponent drawing="search" text={st('country_none')} style={style.empty} />
          }
        />
      </View>
    </View>
  );
}

/**
 * `minWidth: 0` lets the input shrink within its row in browsers, and `outlineWidth: 0` removes
 * their focus outline. `tabular-nums` gives the digits of the area codes equal widths.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  search: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    marginHorizontal: 16,
    marginBottom: 8,
    paddingHorizontal: 12,
    borderRadius: corner.control,
    backgroundColor: t.bgSub,
  },
  input: {
    flex: 1,
    minWidth: 0,
    height: '100%',
    fontSize: 14,
    color: t.accent,
    outlineWidth: 0,
    outlineStyle: 'solid',
  },
  list: { flex: 1 },
  item: { height: 48, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  name: { flex: 1, fontSize: 16, color: t.accent },
  selected: { fontWeight: '600' },
  code: { fontSize: 14, color: t.secondary, fontVariant: ['tabular-nums'] },
  empty: { paddingTop: 48 },
}));
