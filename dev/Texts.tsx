import { type ComponentProps, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { LinkPreview } from '@/core/text/LinkPreview';
import { renderTextNotification } from '@/core/text/markup';
import { MentionneInput } from '@/core/text/MentionneInput';
import { RenderRichText } from '@/core/text/RenderRichText';
import { useRenderText } from '@/core/text/useRenderText';
import { color } from '@/core/theme/color';
import { radius, space, textStyles } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Sheet } from '@/core/ui/Sheet';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';
import { settings } from '@/platform/settings';
import { OpenButton } from './OpenButton';
import { Section } from './Section';

const caption =
  "Debout à cinq heures avec @[Ben Whitaker](2) et @[Agora|Foot Club](1) : << c'est la lagune qui paie >>. #matin";
const long = 'Un bon repas ne se juge pas à la recette, mais au nombre de chaises qu’il a fallu ajouter. '.repeat(5);
const navy = '#0F056B';

/** A text field with the stored text below it. */
function Draft({
  initialText = '',
  ...input
}: { initialText?: string } & Partial<ComponentProps<typeof MentionneInput>>) {
  const { quiet } = useTheme();
  const [value, setValue] = useState(initialText);
  return (
    <>
      <MentionneInput value={value} setValue={setValue} {...input} />
      <Text type="note" color={quiet}>
        {value}
      </Text>
      <LinkPreview text={value} />
    </>
  );
}

export function Texts() {
  const text = useText();
  const { fill } = useTheme();
  const [inSheet, setInSheet] = useState('Pour @[Ben Whitaker](2) : ');
  const line = useRenderText(
    '<b>Recette</b> de @[Personne](x) sur HTTPS://maison-baobab.example/menu, à suivre. #cuisine',
  );

  return (
    <>
      <Section title="MentionneInput">
        <Draft placeholder={text('opinion:writeHere')} style={[styles.comment, { backgroundColor: fill }]} />
        <Draft
          initialText="Bravo @[Ben Whitaker](2) !"
          placeholder={text('opinionScreen:comment')}
          style={styles.coloured}
          sond_background={navy}
        />
        <OpenButton title="MentionneInput, Sheet">
          {(open, close) => (
            <Sheet open={open} onClose={close} title="MentionneInput">
              <View style={styles.sheet}>
                <MentionneInput value={inSheet} setValue={setInSheet} placeholder={text('opinion:saySomething')} />
                <Text type="note">{inSheet}</Text>
              </View>
            </Sheet>
          )}
        </OpenButton>
      </Section>
      <Section title="useRenderText, renderTextNotification">
        <Text>{line}</Text>
        <Text>{renderTextNotification(caption)}</Text>
      </Section>
      <Section title="RenderRichText">
        <RenderRichText text={caption} />
        <RenderRichText
          text="Trois jours de libres avec @[Ben Whitaker](2). On part où ? HTTPS://carte.example #voyage"
          sond_background={navy}
        />
        <RenderRichText text={long} />
        <RenderRichText text={`À lire : ${settings.WEB_URL}/les-marches-de-nuit.`} />
      </Section>
    </>
  );
}

const styles = StyleSheet.create({
  comment: { ...textStyles.item, maxHeight: 120, borderRadius: radius.sheet },
  coloured: {
    ...textStyles.heading,
    paddingVertical: 70,
    paddingHorizontal: 20,
    borderRadius: radius.control,
    backgroundColor: navy,
    color: color.white,
    textAlign: 'center',
  },
  sheet: { paddingHorizontal: space.overlayEdge, gap: space.s },
});
