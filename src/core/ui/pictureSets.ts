/** Gives the tables a type, which `require` lacks. */
const pictures = <Name extends string>(table: Record<Name, number>) => table;

export const reactionPictures = pictures({
  like: require('@/assets/reactions/like_icon.png'),
  love: require('@/assets/reactions/love_icon.png'),
  haha: require('@/assets/reactions/haha_icon.png'),
  wow: require('@/assets/reactions/wow_icon.png'),
  sad: require('@/assets/reactions/sad_icon.png'),
  angry: require('@/assets/reactions/angry_icon.png'),
});

/** Animated versions. On Android only expo-image plays them. */
export const reactionGifs = pictures({
  like: require('@/assets/reactions/like.gif'),
  love: require('@/assets/reactions/love.gif'),
  haha: require('@/assets/reactions/haha.gif'),
  wow: require('@/assets/reactions/wow.gif'),
  sad: require('@/assets/reactions/sad.gif'),
  angry: require('@/assets/reactions/angry.gif'),
});

/** By the value of a user's badge field. Colour badges have no picture. */
export const badgePictures = pictures({
  love: require('@/assets/badge/goal/love.png'),
  god: require('@/assets/badge/goal/god.png'),
  money: require('@/assets/badge/goal/money.png'),
  power: require('@/assets/badge/goal/power.png'),
  fame: require('@/assets/badge/goal/celebrity.png'),
  family: require('@/assets/badge/goal/family.png'),
  humanitarian: require('@/assets/badge/goal/humanitary.png'),
  patriot: require('@/assets/badge/goal/patriot.png'),
  peace: require('@/assets/badge/goal/peace.png'),
  lgbt: require('@/assets/badge/goal/lgbt.png'),
  freedom: require('@/assets/badge/goal/freedom.png'),
  'save-planet': require('@/assets/badge/goal/save-planet.png'),
  technology: require('@/assets/badge/business/technology.png'),
  finance: require('@/assets/badge/business/finance.png'),
  arts: require('@/assets/badge/business/arts.png'),
  health: require('@/assets/badge/business/health.png'),
  food_industry: require('@/assets/badge/business/food_industry.png'),
  education: require('@/assets/badge/business/education.png'),
  law: require('@/assets/badge/business/law.png'),
  catering: require('@/assets/badge/business/restaurant.png'),
  communication: require('@/assets/badge/business/communication.png'),
  services: require('@/assets/badge/business/service.png'),
  'pro-athlete': require('@/assets/badge/business/pro-athlete.png'),
  agriculture: require('@/assets/badge/business/agriculture.png'),
  travel: require('@/assets/badge/hobby/travel.png'),
  sport: require('@/assets/badge/hobby/sport.png'),
  music: require('@/assets/badge/hobby/music.png'),
  'video-game': require('@/assets/badge/hobby/video-game.png'),
  cinema: require('@/assets/badge/hobby/cinema.png'),
  night_life: require('@/assets/badge/hobby/night_life.png'),
  community_life: require('@/assets/badge/hobby/community_life.png'),
  art: require('@/assets/badge/hobby/art.png'),
  gardening: require('@/assets/badge/hobby/gardening.png'),
  hiking: require('@/assets/badge/hobby/hike.png'),
  hunting: require('@/assets/badge/hobby/hunting.png'),
  fishing: require('@/assets/badge/hobby/fishing.png'),
  vegetarian: require('@/assets/badge/food/vegetarian.png'),
  meat: require('@/assets/badge/food/meat.png'),
  fish: require('@/assets/badge/food/fish.png'),
  bread: require('@/assets/badge/food/bread.png'),
  cake: require('@/assets/badge/food/cake.png'),
  pasta: require('@/assets/badge/food/pasta.png'),
  soup: require('@/assets/badge/food/soup.png'),
  sea_food: require('@/assets/badge/food/sea_food.png'),
  cereal: require('@/assets/badge/food/cereal.png'),
  dairy: require('@/assets/badge/food/dairy.png'),
  rice: require('@/assets/badge/food/rice.png'),
  'wild-meat': require('@/assets/badge/food/wild-meat.png'),
});

export const badgeFamilyPictures = pictures({
  goal: require('@/assets/badge/goal/cat_goal.png'),
  business: require('@/assets/badge/business/cat_business.png'),
  hobby: require('@/assets/badge/hobby/cat_hobby.png'),
  food: require('@/assets/badge/food/cat_food.png'),
  color: require('@/assets/badge/color/cat_color.png'),
});

/** `file_icon` is for all other file types. */
export const documentPictures = pictures({
  image_icon: require('@/assets/icons/docs/image_icon.png'),
  audio: require('@/assets/icons/docs/audio.png'),
  video_icon: require('@/assets/icons/docs/video_icon.png'),
  word_icon: require('@/assets/icons/docs/word_icon.png'),
  pdf_icon: require('@/assets/icons/docs/pdf_icon.png'),
  excell_icon: require('@/assets/icons/docs/excell_icon.png'),
  pptx_icon: require('@/assets/icons/docs/pptx_icon.png'),
  access_icon: require('@/assets/icons/docs/access_icon.png'),
  txt: require('@/assets/icons/docs/txt.png'),
  file_icon: require('@/assets/icons/docs/file_icon.png'),
});
