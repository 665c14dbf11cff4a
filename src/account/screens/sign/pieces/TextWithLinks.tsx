import { Fragment, type ReactNode, useState } from 'react';
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { pressKeys } from '@/component/button/pressKeys';

interface LinkTextProps {
  children: ReactNode;
  style?: StyleProp<TextStyle>;
  onPress: () => void;
}

/** A link within a text: it pales while it is pressed. */
export const LinkText = ({ children, style, onPress }: LinkTextProps) => {
  const own = useStyle(styles);
  const [isPressed, setPressed] = useState(false);
  return (
    <Text
      role="link"
      {...pressKeys}
      suppressHighlighting
      onPress={onPress}
      onPressIn={() => setPressed(true)}
      onPressOut={() => setPressed(false)}
      style={[own.link, style, isPressed && { opacity: 0.5 }]}
    >
      {children}
    </Text>
  );
};

interface Link {
  text: string;
  onPress: () => void;
}

const mark = '\u2063';

/** Stands in a translated text in the place of a link. */
export const linkPlace = (name: string) => `${mark}${name}${mark}`;

interface Props {
  /** A text whose links are marked by `linkPlace`. */
  text: string;
  links: Partial<Record<string, Link>>;
  style?: StyleProp<TextStyle>;
  linkStyle?: StyleProp<TextStyle>;
}

/** A sentence with links where its language wants them. */
export const TextWithLinks = ({ text, links, style, linkStyle }: Props) => (
  <Text style={style}>
    {text.split(mark).map((piece, index) => {
      const link = index % 2 ? links[piece] : undefined;
      const key = `${index}${piece}`;
      if (!link) return <Fragment key={key}>{piece}</Fragment>;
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
