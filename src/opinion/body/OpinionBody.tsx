import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { MAX_CHOICES } from '@/core/reactions/vote';
import type { OpinionRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { useInLanguage } from '@/i18n/i18n';
import { updateViewOpinion } from '../record/views';
import { soundsOf } from './media';
import { OpinionMedia } from './OpinionMedia';
import { OpinionSound } from './OpinionSound';
import type { BodySetting } from './bodySetting';
import { SondDescription } from './SondDescription';
import { SondOption } from './SondOption';

/** Caption, sounds, poll and media of an opinion. Each mount counts as a view. */
export function OpinionBody({ opinion, ...setting }: BodySetting & { opinion: OpinionRecord }) {
  const inLanguage = useInLanguage();
  const { sond_id, options } = opinion;
  useEffect(() => updateViewOpinion(sond_id), [sond_id]);

  // Inside a re-share, an opinion shows only its main picture or video.
  const attachments = setting.is_share_opinion || setting.preview_share ? null : opinion.attachments;

  return (
    <>
      <SondDescription opinion={opinion} {...setting} />
      {soundsOf(opinion, attachments ?? []).map((sound) => (
        <OpinionSound key={sound.uri} sound={sound} publishedAt={opinion.sond_publishing} />
      ))}
      {!setting.preview_share && !!options?.length && (
        <View role="radiogroup" aria-label={inLanguage('Sondage', 'Poll')} style={styles.poll}>
          {options.slice(0, MAX_CHOICES).map((option) => (
            <SondOption key={option.opt_id} opinion={opinion} option={option} />
          ))}
        </View>
      )}
      <OpinionMedia opinion={opinion} attachments={attachments} />
    </>
  );
}

const styles = StyleSheet.create({
  poll: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    paddingHorizontal: space.mediaEdge - space.betweenTiles, // each choice adds its own padding
    paddingBottom: space.xs,
  },
});
