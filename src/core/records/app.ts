export type AppSetting = {
  /** Rows that a list draws at first and per batch. */
  setting_opinions_pagination?: number;
  /** An agora's list is cut back when exactly so many are loaded. */
  setting_max_opinion_items?: number;
  setting_for_you_api_enabled?: boolean;
};

/** An empty version is not compared. */
export type AppVersion = {
  current_ios_version: string;
  current_android_version: string;
  current_huawei_version: string;
};

/** A country of polls, search, sponsoring, pages and statistics; not the list of SignupCountry. */
export type Country = {
  ip_country_id: number;
  ip_country_name: string;
  ip_country_flag: string | null;
  /** With +. */
  ip_country_indic: string;
  ip_country_created_at: string;
  ip_country_updated_at: string;
};

/** One document of the remote settings; the last one wins. */
export type RemoteSettings = {
  fallback_base_api?: string;
  /** The key of translation and places. */
  bzypva_loqdgcpky_vbu_vsc?: string;
};
