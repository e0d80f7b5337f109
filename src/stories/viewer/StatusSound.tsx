import { useEffect, useEffectEvent, useState } from 'react';
import { sourceOf } from '@/core/media/cachingFileAsync';
import type { Story } from '@/core/records/stories';
import { color } from '@/core/theme/color';
import { Icon } from '@/core/ui/Icon';
import { Spinner } from '@/core/ui/Spinner';
import { useInLanguage } from '@/i18n/i18n';
import { openSound, type Sound } from '@/platform/sound';
import { CantPlay } from './CantPlay';
import type { StoryClock } from './StoryClock';

type Phase = 'loading' | 'heard' | 'failed';

/** A story's sound, which plays and pauses with the clock. */
export function StatusSound({ story, uri, clock }: { story: Story; uri: string; clock: StoryClock }) {
  const inLanguage = useInLanguage();
  const [phase, setPhase] = useState<Phase>('loading');

  const onPhase = useEffectEvent((now: Phase, lengthMs = 0) => {
    if (now === phase) return;
    setPhase(now);
    if (now === 'failed') return clock.giveUp(story);
    clock.setLength(story, lengthMs);
    clock.setLoading(story, now === 'loading');
  });

  useEffect(() => {
    let sound: Sound | undefined;
    let isGone = false;
    clock.setLoading(story, true);
    const follow = () => {
      if (!sound?.status().loaded) return;
      if (clock.state().isPlaying) sound.play();
      else sound.pause();
    };
    const load = async () => {
      const source = await sourceOf(uri);
      if (isGone) return;
      sound = openSound(source);
      let isLoaded = false;
      const hear = () => {
        const { loaded, failed, lengthMs } = sound!.status();
        if (failed) return onPhase('failed');
        if (!loaded || isLoaded) return;
        isLoaded = true;
        onPhase('heard', lengthMs);
        follow();
      };
      sound.onStatus(hear);
      hear();
    };
    load().catch(() => !isGone && onPhase('failed'));
    const unfollow = clock.onChange(follow);
    return () => {
      isGone = true;
      unfollow();
      sound?.release();
    };
  }, [uri, clock, story]);

  if (phase === 'loading')
    return (
      <Spinner label={inLanguage('Chargement de l’audio', 'Loading the audio')} size="large" color={color.white} />
    );
  return (
    <>
      <Icon set="Ionicons" name={phase === 'failed' ? 'volume-mute' : 'volume-high'} size={40} color={color.white} />
      {phase === 'failed' && (
        <CantPlay text={inLanguage("L'audio ne peut pas être lu.", 'The audio cannot be played.')} />
      )}
    </>
  );
}
