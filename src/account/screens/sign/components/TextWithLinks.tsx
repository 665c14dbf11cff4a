import { Fragment, type ReactNode, useState } from 'react';
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { pressKeys } from '@/component/button/pressKeys';

interface LinkTextProps {
  children: ReactNode;
  style?: StyleProp<TextStyle>;
  onPress: () => void;
}

/** A link within a text. */
export const LinkText = ({ children, style, onPress }: LinkTextProps) => {
  const defaultStyle = useStyle(styles);
  const [isPressed, setPressed] = useState(false);
  return (
    <Text
      role="link"
      {...pressKeys}
      suppressHighlighting
      onPress={onPress}
      onPressIn={() => setPressed(true)}
      onPressOut={() => setPressed(false)}
      style={[defaultStyle.link, style, isPressed && { opacity: 0.5 }]}
    >
      {children}
    </Text>
  );
};

interface Link {
  text: string;
  onPress: () => void;
}

/** An invisible character before and after the name of a link. */
const separator = '\u2063';

/** Returns a placeholder for a link, to insert into a translated text. */
export const linkPlaceholder = (name: string) => `${separator}${name}${separator}`;

interface Props {
  /** Contains placeholders from `linkPlaceholder`. */
  text: string;
  /** Links by the name in their placeholder. */
  links: Partial<Record<string, Link>>;
  style?: StyleProp<TextStyle>;
  linkStyle?: StyleProp<TextStyle>;
}

/** A text with links. Translations decide on their position. */
export const TextWithLinks = ({ text, links, style, linkStyle }: Props) => (
  <Text style={style}>
    {text.split(separator).map((part, index) => {
      // Separators enclose each name, so all odd parts are names.
      const link = index % 2 ? links[part] : undefined;
      const key = `${index}${part}`;
      if (!link) return <Fragment key={key}>{part}</Fragment>;
      return (
        <LinkText key={key} onPress={link.onPress} style={linkStyle}>
          {link.text}
        </LinkText>
      );
    })}
  </Text>
);

const styles = createStyles((t) => ({
  link: { color: t.link },
}));
