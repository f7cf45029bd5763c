package com.facebook.react.modules.network

import okhttp3.OkHttpClient

interface OkHttpClientFactory {
  fun createNewNetworkModuleClient(): OkHttpClient
}

object OkHttpClientProvider {
  fun setOkHttpClientFactory(factory: OkHttpClientFactory?) = Unit
  fun createClientBuilder() = OkHttpClient.Builder()
}
