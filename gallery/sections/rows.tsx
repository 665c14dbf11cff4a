/*
 * Shows the rows that lead somewhere or display a setting, in their variants with and without
 * icon, value, tag or dividing line. Nothing here holds state: all presses end in the same toast.
 * Most groups sit in a view with negative side margins, so their rows span the full width, while
 * the `LinkRow` and `ForwardLink` group keeps the normal inset.
 */
import Copy from 'lucide-react-native/icons/copy';
import Info from 'lucide-react-native/icons/info';
import Languages from 'lucide-react-native/icons/languages';
import Mail from 'lucide-react-native/icons/mail';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { ForwardLink } from '@/component/button/ForwardLink';
import { BuyPrerequisitesCheckItem } from '@/component/row/BuyPrerequisitesCheckItem';
import { FramedLink } from '@/component/row/FramedLink';
import { IconRow } from '@/component/row/IconRow';
import { LinkRow } from '@/component/row/LinkRow';
import { RedDot, SettingItem, SettingItemRight } from '@/component/row/SettingItem';
import { SettingItemRightText } from '@/component/spare/lists';
import { toast } from '@/component/toast/toast';
import { Example, Examples } from '../GalleryPage';

/**
 * Long enough to test how a title gives way. One row pairs it with a long value, so both compete
 * for the same width, and another uses it in an `IconRow` without further text.
 */
const long = 'A setting whose name needs many more words than most';

/**
 * Defined outside the component, so it is the same function on each render. It also serves as the
 * `action` of the unfinished prerequisite; the finished one is given no action, which shows the
 * row with nothing left to do.
 */
const open = () => toast('Opened');

export default function Rows() {
  // Colours the copy icon. An icon passed as `right` is an ordinary element made here, so it needs
  // its colour from here too.
  const { secondary } = useTheme();
  // `right` takes any element for the end of a row: the user ID combines it with a value, while
  // the last group fills it with a red dot or a version text. `SettingItemRight` wraps a custom
  // child there, whereas `SettingItemRightText` is given just a string. The second `LinkRow` sets
  // `role="button"`, which tells assistive technology that the press acts in place rather than
  // following a link.
  return (
    <Examples>
      <Example name="SettingItem">
        <View style={styles.edge}>
          <SettingItem icon={Languages} title="Language" value="English" onPress={open} />
          <SettingItem icon={Mail} title={long} value="someone.with.a.long.name@example.com" onPress={open} />
          <SettingItem title="Without an icon" onPress={open} />
        </View>
      </Example>
      <Example name="SettingItem, without lines">
        <View style={styles.edge}>
          <SettingItem noDivider icon={Mail} title="E-mail" value="so***@example.com" isOn onPress={open} />
          <SettingItem
            noDivider
            icon={ShieldCheck}
            title="Authenticator app"
            tag="Recommended"
            value="Set up"
            onPress={open}
          />
          <SettingItem
            noDivider
            title="User ID"
            value="1234567890"
            right={<Copy size={16} color={secondary} />}
            onPress={open}
          />
        </View>
      </Example>
      <Example name="BuyPrerequisitesCheckItem">
        <View style={styles.edge}>
          <BuyPrerequisitesCheckItem title="E-mail address" desc="Done" />
          <BuyPrerequisitesCheckItem title="Identity" desc="Verify" action={open} />
        </View>
      </Example>
      <Example name="IconRow">
        <View style={styles.edge}>
          <IconRow icon={Info} title="Where it leads" text="What to expect of it" onPress={open} />
          <IconRow icon={Mail} title={long} onPress={open} />
          <FramedLink icon={Info} title="One way on" text="In a frame of its own" onPress={open} />
        </View>
      </Example>
      <Example name="LinkRow, ForwardLink">
        <LinkRow text="All records" onPress={open} />
        <LinkRow role="button" text="Leverage" value="10x" onPress={open} />
        <ForwardLink text="Find out more" onPress={open} />
        <ForwardLink isSubtle text="All of them" onPress={open} />
      </Example>
      <Example name="SettingItemRight, SettingItemRightText, RedDot">
        <View style={styles.edge}>
          <SettingItem
            icon={Info}
            title="About"
            onPress={open}
            right={
              <SettingItemRight>
                <RedDot />
              </SettingItemRight>
            }
          />
          <SettingItem title="About" onPress={open} right={<SettingItemRightText text="Version 1.0.0" />} />
        </View>
      </Example>
    </Examples>
  );
}

/** These rows extend to the edges of the page. */
const styles = StyleSheet.create({ edge: { marginHorizontal: -16 } });
